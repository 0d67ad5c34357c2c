/*
 * Finds the machine's serial ports and lets the user choose one and its speed. The search starts
 * when the card appears and repeats while it finds nothing; it ends with the first port found,
 * with a failure or when the card goes. Results and choices reach the parent through `onChange`,
 * which owns the form, while the list of ports found stays here.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { errorText } from '../../data/errorText';
import { useTranslation } from '../../i18n/useTranslation';
import { SerialCommunicationService } from '../../printing/SerialCommunicationService';
import { Select } from '../../ui/Select';
import { TitledCard } from '../../ui/TitledCard';
import { useToast } from '../../ui/toasts/useToast';
import { type AfficheurForm, NO_PORT } from './afficheurForm';

type Props = {
  form: AfficheurForm;
  /**
   * With `isAtOnce` the change is to be stored without the usual pause.
   */
  onChange: (changes: Partial<AfficheurForm>, isAtOnce?: boolean) => void;
};

/**
 * The list works with strings, so the speed is turned into text here and back into a number on
 * choosing. A stored speed that isn't listed shows as 9600 until another is chosen.
 */
const SPEEDS = [9600, 19_200, 38_400, 57_600, 115_200].map((speed) => ({
  value: String(speed),
  label: `${speed} baud`,
}));
/**
 * The pause after an empty search, in milliseconds.
 */
const AGAIN_MS = 3000;

/** The serial port that the display hangs on, and its speed. */
export function PortCard({ form, onChange }: Props) {
  const { t } = useTranslation();
  const { showError } = useToast();
  /** Null until the first search has ended. */
  const [ports, setPorts] = useState<readonly string[] | null>(null);

  // An effect event sees the current form and `onChange`, although the effect that calls it runs
  // only on mounting. With 'COM1' in the form and ['COM3', 'COM4'] found, 'COM3' is taken and
  // stored at once; if 'COM1' itself is found, the form stays as it is.
  const take = useEffectEvent((found: readonly string[]) => {
    setPorts(found);
    // A port that somebody has chosen stays, also while its display is unplugged.
    if (form.port === NO_PORT && found[0] && !found.includes(NO_PORT)) onChange({ port: found[0] }, true);
  });
  const fail = useEffectEvent((error: unknown) => {
    // An empty list ends the "detecting" placeholder, which null would keep up. No further search
    // is planned after a failure.
    setPorts([]);
    showError(t('settings.afficheurSettings.toast.detectPortError', { error: errorText(error) }));
  });
  // Each search is planned only after the one before has ended, so two never overlap however slow
  // the ports answer.
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    let isOver = false;
    async function look(): Promise<void> {
      try {
        const found = await SerialCommunicationService.getAvailablePorts();
        // Without this check a late answer could change the form, or plan another search, after
        // the card has gone.
        if (isOver) return;
        take(found);
        // The cable may just be on its way in.
        if (found.length === 0) timer = setTimeout(look, AGAIN_MS);
      } catch (error) {
        if (!isOver) fail(error);
      }
    }
    void look();
    return () => {
      isOver = true;
      clearTimeout(timer);
    };
  }, []);

  // Keeps an unplugged port selectable: with 'COM5' in the form and nothing found, the list still
  // offers 'COM5'. NO_PORT is left out, as it appears only if it was really found.
  const known = form.port === NO_PORT ? [] : [form.port];
  // The set removes the double entry when the chosen port is also among those found.
  const offered = [...new Set([...(ports ?? []), ...known])];
  // The ending of the translation key: searching, nothing to offer, or the plain invitation to
  // choose.
  const placeholder = ports === null ? 'Detecting' : offered.length === 0 ? 'None' : '';
  return (
    <TitledCard title={t('settings.afficheurSettings.comConfig.title')}>
      <Select
        label={t('settings.afficheurSettings.comConfig.portLabel')}
        placeholder={t(`settings.afficheurSettings.comConfig.portPlaceholder${placeholder}`)}
        disabled={offered.length === 0}
        options={offered.map((port) => ({ value: port, label: port }))}
        value={form.port}
        onChange={(port) => onChange({ port })}
      />
      <Select
        label={t('settings.afficheurSettings.comConfig.baudLabel')}
        placeholder={t('settings.afficheurSettings.comConfig.baudPlaceholder')}
        options={SPEEDS}
        value={SPEEDS.find(({ value }) => value === String(form.baudRate))?.value ?? '9600'}
        onChange={(speed) => onChange({ baudRate: Number(speed) })}
      />
    </TitledCard>
  );
}
