import { useTranslation } from '../../i18n/useTranslation';
import { type Choice, DescribedSelect } from './DescribedSelect';

type Props = { modes: readonly Choice[]; value: string; onValueChange: (id: string) => void };

/** Chooses how a Worldline terminal is found. */
export function TimConnectionModeSelect({ modes, ...field }: Props) {
  const { t } = useTranslation();
  return (
    <DescribedSelect
      {...field}
      choices={modes}
      label={t('settings.tpeSettings.connectionMode')}
      placeholder={t('settings.tpeSettings.connectionModeFallback')}
    />
  );
}
