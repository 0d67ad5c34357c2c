import type { ReactNode } from 'react';
import { createRoot } from 'react-dom/client';
import { App } from './app/App';
import { StartNotice } from './app/StartNotice';
import { detectDeviceLanguage } from './i18n/detectDeviceLanguage';
import { i18n } from './i18n/i18n';
import { enterRegister } from './platform/link/enterRegister';
import { providePlatform } from './platform/platform';
import { ThemeProvider } from './ui/theme/ThemeProvider';

const SENT_AWAY = 'sentAway';

let isSentAway = false;
// The first to hear that the page is left, so that no question after it can hold back one that was sent away.
addEventListener('beforeunload', (event) => {
  if (isSentAway) event.stopImmediatePropagation();
});

const root = createRoot(document.getElementById('root')!);
const showNotice = (notice: ReactNode) => root.render(<ThemeProvider>{notice}</ThemeProvider>);

async function start(takeOver: boolean): Promise<void> {
  const platform = await enterRegister({ takeOver, onTakenOver: leave });
  if (!platform) return showElsewhere();
  sessionStorage.removeItem(SENT_AWAY);
  providePlatform(platform);
  root.render(<App />);
}

/** Loading the page again ends all that it was doing. */
function leave(): void {
  isSentAway = true;
  sessionStorage.setItem(SENT_AWAY, 'yes');
  location.reload();
}

async function showElsewhere(): Promise<void> {
  await i18n.changeLanguage(detectDeviceLanguage());
  showNotice(
    <StartNotice
      title={i18n.t(sessionStorage.getItem(SENT_AWAY) ? 'device.takenOver' : 'device.openElsewhere')}
      message={i18n.t('device.oneWindow')}
      action={i18n.t('device.continueHere')}
      onAction={() => start(true).catch(showFailure)}
    />,
  );
}

async function showFailure(error: Error): Promise<void> {
  await i18n.changeLanguage(detectDeviceLanguage());
  showNotice(
    <StartNotice
      title={i18n.t('device.startFailed')}
      message={error.message}
      action={i18n.t('device.tryAgain')}
      onAction={() => location.reload()}
    />,
  );
}

start(false).catch(showFailure);
