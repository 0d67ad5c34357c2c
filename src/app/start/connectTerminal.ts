import { readSetting } from '../../data/settings/readSetting';
import { followFoundRefunds } from '../../journal/refund/bookFoundRefunds';
import { NexiOpiService } from '../../terminals/NexiOpiService';
import { WorldlineTimService } from '../../terminals/WorldlineTimService';

/** Connects the payment terminal that the register is set up for. */
export async function connectTerminal(): Promise<void> {
  followFoundRefunds();
  const isNexi = readSetting('tpe_model') === 'nexi_opi';
  try {
    if (isNexi) await NexiOpiService.autoConnect();
    else await WorldlineTimService.autoConnect(5000, 3, 'app-bootstrap');
  } catch (error) {
    console.error(`TPE ${isNexi ? 'Nexi OPI' : 'Worldline'}: connexion auto échouée`, error);
  }
}
