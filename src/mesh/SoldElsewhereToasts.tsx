import { useEffect } from 'react';
import { formatMontant } from '../data/money/formatMontant';
import { RealmService } from '../data/RealmService';
import { useTranslation } from '../i18n/useTranslation';
import { AuthService } from '../operators/AuthService';
import { messageOf } from '../platform/messageOf';
import { platform } from '../platform/platform';
import { storedJson } from '../platform/storedJson';
import { moneyOnOrder } from '../tickets/copies/moneyOnOrder';
import { type SoldTwice, soldTwice } from '../tickets/copies/soldTwice';
import { UNTIL_READ } from '../ui/toasts/UNTIL_READ';
import { useToast } from '../ui/toasts/useToast';
import { MultiCaisseSyncService } from './MultiCaisseSyncService';
import { numeroVersPrefixe } from './sync/ticketNumeros';

const READ = '@quillora_multicaisse_doubles_lus';

const warn = (error: unknown) =>
  console.warn('[MultiCaisse] Tables encaissees deux fois illisibles:', messageOf(error));

/**
 * Says what became of the order in the open cart when it has gone from there, and which orders two registers have sold while
 * they were apart. What has to be given back is told until somebody has read it or done so.
 */
export function SoldElsewhereToasts() {
  const { t } = useTranslation();
  const { showInfo, showWarning, removeToast } = useToast();
  useEffect(() => {
    const ends = new Set<() => void>();
    const stop = MultiCaisseSyncService.on('orderEnded', ({ id, table, numero }) => {
      const place = table ? 'table' : 'order';
      const named = { table: table ?? '' };
      const text = numero
        ? t(`settings.multiCaisse.soldElsewhere.${place}`, {
            ...named,
            numero,
            device: `Caisse ${Number(numeroVersPrefixe(numero))}`,
          })
        : t(`settings.multiCaisse.orderGone.${place}`, named);
      const money = moneyOnOrder(id);
      if (money === 0) {
        // Whoever had the order open may be with a guest. After a power cut nobody is there yet.
        showInfo(text, undefined, AuthService.isLoggedIn() ? { duration: 10_000 } : UNTIL_READ);
        return;
      }
      const advice = t(`settings.multiCaisse.moneyLeft.${place}`, {
        ...named,
        montant: formatMontant(money),
      });
      // Of several notices only the titles are in view.
      const toast = showWarning(text, advice, { ...UNTIL_READ, onClose: () => end() });
      // Whoever has given it back, at whatever register.
      const unlisten = RealmService.getReadable()
        .all('SuiviTicket')
        .listen(() => {
          if (moneyOnOrder(id) === money) return;
          removeToast(toast);
          end();
        });
      function end(): void {
        unlisten();
        ends.delete(end);
      }
      ends.add(end);
    });
    return () => {
      stop();
      for (const end of ends) end();
    };
  }, [t, showInfo, showWarning, removeToast]);
  useEffect(() => {
    const shown = new Map<string, string>();
    let read: string[] = [];
    let end = () => {};
    let isOver = false;

    /** Once another sale of the same order is heard of, that is told anew. */
    const nameOf = ({ id, numeros }: SoldTwice) => [id, ...numeros].join(' ');
    function close(name: string): void {
      read = [...read, name].slice(-50);
      platform.keyValue.set(READ, JSON.stringify(read)).catch(warn);
    }
    function show(sold: SoldTwice): void {
      const name = nameOf(sold);
      if (shown.has(name) || read.includes(name)) return;
      const { table, numeros, isPart } = sold;
      const sales = { premier: numeros.slice(0, -1).join(', '), second: numeros.at(-1)! };
      const text = table
        ? t('settings.multiCaisse.soldTwice.table', { table, ...sales })
        : t('settings.multiCaisse.soldTwice.order', sales);
      const advice = t(`settings.multiCaisse.soldTwice.${isPart ? 'adviceForPart' : 'advice'}`);
      shown.set(name, showWarning(advice, text, { ...UNTIL_READ, onClose: () => close(name) }));
    }
    async function follow(): Promise<void> {
      await RealmService.whenReady();
      read = await storedJson<string[]>(READ, []);
      if (isOver) return;
      for (const each of soldTwice()) show(each);
      const memories = RealmService.getReadable().all('SuiviTicket');
      end = memories.listen(({ inserted, changed }) => {
        const told = [...inserted, ...changed];
        for (const each of told.length > 0 ? soldTwice(told) : soldTwice()) show(each);
        for (const [name, toast] of shown) {
          const [id = ''] = name.split(' ');
          const left = soldTwice(memories.where({ id }).toArray());
          if (left.some((each) => nameOf(each) === name)) continue;
          removeToast(toast);
          shown.delete(name);
          for (const each of left) show(each);
        }
      });
    }
    follow().catch(warn);
    return () => {
      isOver = true;
      end();
      for (const toast of shown.values()) removeToast(toast);
    };
  }, [t, showWarning, removeToast]);
  return null;
}
