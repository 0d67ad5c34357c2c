import type { ReactNode } from 'react';
import { createRoot } from 'react-dom/client';
import { App } from './app/App';
import { StartNotice } from './app/StartNotice';
import { StartFailure } from './app/start/StartFailure';
import { detectDeviceLanguage } from './i18n/detectDeviceLanguage';
import { i18n } from './i18n/i18n';
import { isLanguage } from './i18n/Language';
import { backIsEscape } from './platform/browser/backIsEscape';
import { dropContextMenu } from './platform/browser/dropContextMenu';
import { tapWithEachFinger } from './platform/browser/tapWithEachFinger';
import { enterRegister } from './platform/link/enterRegister';
import { providePlatform } from './platform/platform';
import { ThemeProvider } from './ui/theme/ThemeProvider';

const SENT_AWAY = 'sentAway';
/** A copy for notices that come before the register can be asked. */
const LANGUAGE = 'language';

let isOver = false;
// The first to hear that the page is left, so that no question after it can hold back one that is over.
addEventListener('beforeunload', (event) => {
  if (isOver) event.stopImmediatePropagation();
});
// A browser may keep a page that was left, for the way back. By then the register has gone on without it.
addEventListener('pageshow', ({ persisted }) => {
  if (persisted) loadAgain();
});

backIsEscape();
dropContextMenu();
tapWithEachFinger();

const root = createRoot(document.getElementById('root')!);
const showNotice = (notice: ReactNode) => root.render(<ThemeProvider>{notice}</ThemeProvider>);

async function start(takeOver: boolean): Promise<void> {
  const [platform] = await Promise.all([enterRegister({ takeOver, onTakenOver: leave }), speak()]);
  if (!platform) return showElsewhere();
  sessionStorage.removeItem(SENT_AWAY);
  providePlatform(platform);
  i18n.subscribe(() => localStorage.setItem(LANGUAGE, i18n.language));
  root.render(<App />);
}

function leave(): void {
  sessionStorage.setItem(SENT_AWAY, 'yes');
  loadAgain();
}

/** Ends all that the page was doing. */
function loadAgain(): void {
  isOver = true;
  location.reload();
}

/** In French while the texts of another language can't be fetched. */
async function speak(): Promise<void> {
  const spoken = localStorage.getItem(LANGUAGE);
  await i18n
    .changeLanguage(isLanguage(spoken) ? spoken : detectDeviceLanguage())
    .catch((error) => console.warn('[i18n] The texts could not be fetched:', error));
}

async function showElsewhere(): Promise<void> {
  await speak();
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
  await speak();
  showNotice(<StartFailure error={error} onRetry={() => location.reload()} />);
}

start(false).catch(showFailure);
