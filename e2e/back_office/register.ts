/*
 * Runs the register's services in a process without screens and does what its parent process
 * orders, from pairing and selling to telling how many tickets it holds. The setup is complete
 * before obey is called, since that call reports readiness, and the parent waits for this before
 * it sends an order.
 */
import { createDevice } from '../../device/createDevice';
import { SorvakCloudRealtime } from '../../src/cloud/realtime/SorvakCloudRealtime';
import { SorvakCloudService } from '../../src/cloud/SorvakCloudService';
import { RealmService } from '../../src/data/RealmService';
import { providePlatform } from '../../src/platform/platform';
import { sellVente } from '../../src/testing/sellVente';
import { writeSettings } from '../../src/testing/writeSettings';
import { TicketService } from '../../src/tickets/TicketService';
import { obey } from './AskedProcess';

/** A register without its screens. */
export type RegisterOrder =
  | { readonly pair: string }
  | { readonly sell: readonly string[] }
  | { readonly cancel: string }
  | { readonly connect: true }
  | { readonly tell: 'sales' };

const [dataFolder = ''] = process.argv.slice(2);
const device = await createDevice({ dataFolder, peripherals: {} });
providePlatform(device.platform);
await RealmService.init();
writeSettings({ code_caisse: '3' });
SorvakCloudRealtime.init({ refreshLink: async () => {}, declareCapabilities: async () => {} });

obey((order: RegisterOrder) => {
  if ('pair' in order) return SorvakCloudService.pairWithCode(order.pair);
  if ('sell' in order) return order.sell.map((id) => sellVente({ id }));
  if ('cancel' in order) return TicketService.cancelTicket(order.cancel, 'erreur');
  if ('connect' in order) return SorvakCloudRealtime.requestReconnect();
  const sales = RealmService.getRealm().all('Ticket');
  // A ticket counts as unsent while it has no time of being pushed. The tests wait until that
  // number is 0 and the held one equals what they sold.
  return { held: sales.count(), unsent: sales.where({ sorvakSalePushedAt: null }).count() };
});
