import { createRoot } from 'react-dom/client';
import { de } from '../../i18n/de';
import { en } from '../../i18n/en';
import { i18n } from '../../i18n/i18n';
import { it } from '../../i18n/it';
import { dropContextMenu } from '../../platform/browser/dropContextMenu';
import { keepAwake } from '../../platform/browser/keepAwake';
import { followRegister } from './followRegister';
import { SecondScreen } from './SecondScreen';

dropContextMenu();
keepAwake(true);
// All at once: what is fetched later may come from another program, which took the port of a restarting register.
i18n.learn({ de, en, it });
for (const font of document.fonts) font.load().catch(() => {});
createRoot(document.getElementById('root')!).render(<SecondScreen contents={followRegister()} />);
