import { LaterVersionError } from '../../data/store/LaterVersionError';
import { useTranslation } from '../../i18n/useTranslation';
import { DISK_IS_FULL } from '../../platform/Files';
import { messageOf } from '../../platform/messageOf';
import { StartNotice } from '../StartNotice';

type Props = { error: unknown; onRetry: () => void };

/** What the device and SQLite say; only the text of an error crosses the link between page and device. */
const REASONS = [
  [/does not know this browser/, 'device.reasons.unknownBrowser'],
  [DISK_IS_FULL, 'device.reasons.diskFull'],
  [/malformed|not a database|is damaged|not valid JSON/, 'device.reasons.damaged'],
  [/gone|did not answer|connection|WebSocket|fetch|network|has arrived/i, 'device.reasons.away'],
] as const;

/** Why the register couldn't start. It leads nowhere but to another try: nothing may be deleted from here. */
export function StartFailure({ error, onRetry }: Props) {
  const { t } = useTranslation();
  const text = messageOf(error);
  const reason = REASONS.find(([pattern]) => pattern.test(text))?.[1];
  const message =
    error instanceof LaterVersionError
      ? t('device.reasons.laterVersion')
      : reason
        ? t(reason)
        : t('device.reasons.unexpected', { detail: text });
  return (
    <StartNotice
      title={t('device.startFailed')}
      message={message}
      action={t('device.tryAgain')}
      onAction={onRetry}
    />
  );
}
