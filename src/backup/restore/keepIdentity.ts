import { loadRealmConfig } from '../../data/loadRealmConfig';
import { filingOf, SETTINGS, type SettingKey } from '../../data/settings/SETTINGS';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { writeSetting } from '../../data/writeSetting';
import { codeCaisse } from '../../tickets/codeCaisse';
import { ticketNumbers } from '../../tickets/ticketNumbers';

const EPOCHS = ['bo_wipe_sales_epoch_applied', 'bo_wipe_full_epoch_applied'] as const;
const TERMINAL = (Object.keys(SETTINGS) as (keyof typeof SETTINGS)[]).filter(
  (key) => filingOf(key).categorie === 'tpe',
);

/**
 * A backup may come from another register, and this one stays who it is. To be called before its records are replaced,
 * inside the caller's write transaction; the answer puts back what belongs to this register.
 */
export function keepIdentity(realm: ObjectStore, isCodeKept: boolean): () => void {
  const own = new Map<SettingKey, string | null>();
  const keep = (key: SettingKey) => own.set(key, loadRealmConfig(key));
  // Where backups go is a place on this machine.
  keep('backup_selected_volume_path');
  if (isCodeKept) keep('code_caisse');
  for (const epoch of EPOCHS) keep(epoch);
  // What another register was told to erase isn't this one's order.
  keep('bo_wipe_target');
  keep('bo_wipe_ack_pending');
  // The back office has chosen it for one register, and says so again with the next sync.
  keep('imprimante_ticket_id');
  const code = codeCaisse();
  const terminal = TERMINAL.map((key) => [key, loadRealmConfig(key)] as const);
  const printer = realm.all('Imprimante').where({ isImprimanteCaisse: true }).first()?.id;
  const lastNumbers = ticketNumbers.getLastNumbers(realm);

  return () => {
    // Else its receipts would come out at the other register, and its guests' cards be asked for there.
    if (isCodeKept && codeCaisse() !== code) {
      if (terminal.some(([, value]) => value !== null))
        for (const [key, value] of terminal) own.set(key, value);
      if (printer && realm.find('Imprimante', printer))
        for (const row of realm.all('Imprimante').toArray()) row.isImprimanteCaisse = row.id === printer;
    }
    for (const [key, value] of own) {
      const restored = loadRealmConfig(key);
      // Data from before a wipe is wiped again; a wipe that this register never saw must not count as done.
      const isOlder = EPOCHS.includes(key as never) && restored !== null && Number(restored) < Number(value);
      if (value !== null) writeSetting(realm, key, isOlder ? restored : value);
      else realm.delete(realm.all('Configuration').where({ cle: key }));
    }
    // Guests have receipts with the numbers that were given since the backup.
    const now = codeCaisse();
    const last = lastNumbers.get(now);
    if (last && last > ticketNumbers.getLastNumber(realm, now))
      ticketNumbers.setSequenceCounter(realm, now, last);
  };
}
