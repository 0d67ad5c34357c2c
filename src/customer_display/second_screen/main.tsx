import { createRoot } from 'react-dom/client';
import { dropContextMenu } from '../../platform/browser/dropContextMenu';
import { keepAwake } from '../../platform/browser/keepAwake';
import { followRegister } from './followRegister';
import { SecondScreen } from './SecondScreen';

dropContextMenu();
keepAwake(true);
createRoot(document.getElementById('root')!).render(<SecondScreen contents={followRegister()} />);
