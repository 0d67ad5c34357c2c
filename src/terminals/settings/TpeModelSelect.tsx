import { useTranslation } from '../../i18n/useTranslation';
import { type Choice, DescribedSelect } from './DescribedSelect';

type Props = { models: readonly Choice[]; value: string; onValueChange: (id: string) => void };

/** Chooses the kind of terminal that the register drives. */
export function TpeModelSelect({ models, ...field }: Props) {
  const { t } = useTranslation();
  return (
    <DescribedSelect
      {...field}
      choices={models}
      label={t('settings.tpeSettings.modelSection')}
      placeholder={t('settings.tpeSettings.selectModel')}
    />
  );
}
