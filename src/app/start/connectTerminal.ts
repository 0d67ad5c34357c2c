import { followFoundRefunds } from '../../journal/refund/bookFoundRefunds';
import { readTpeModel } from '../../terminals/readTpeModel';
import { TERMINAL_MODELS } from '../../terminals/TERMINAL_MODELS';

/** Connects the payment terminal that the register is set up for. */
export async function connectTerminal(): Promise<void> {
  followFoundRefunds();
  const { label, driver } = TERMINAL_MODELS[readTpeModel()];
  try {
    await driver.autoConnect(5000, 3, 'app-bootstrap');
  } catch (error) {
    console.error(`TPE ${label}: connexion auto échouée`, error);
  }
}
