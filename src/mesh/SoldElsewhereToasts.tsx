import { useEffect } from 'react';
import { formatMontant } from '../data/money/formatMontant';
import { RealmService } from '../data/RealmService';
import { useTranslation } from '../i18n/useTranslation';
import { messageOf } from '../platform/messageOf';
import { platform } from '../platform/platform';
import { storedJson } from '../platform/storedJson';
import { type SoldTwice, soldTwice } from '../tickets/copies/soldTwice';
import { UNTIL_READ } from '../ui/toasts/UNTIL_READ';
import { useToast } from '../ui/toasts/useToast';
import { MultiCaisseSyncService } from './MultiCaisseSyncService';
import { numeroVersPrefixe } from './sync/ticketNumeros';

const READ = '@quillora_multicaisse_doubles_lus';

const warn = (error: unknown) =>
  console.warn('[MultiCaisse] Tables encaissees deux fois illisibles:', messageOf(error));

/**
 * Says what became of the order in the open cart when it has gone from there, and which orders two registers have sold while they were apart: that until
 * somebody has read it or given the money back.
 */
export function SoldElsewhereToasts() {
  const { t } = useTranslation();
  const { showInfo, showWarning, removeToast } = useToast();
  useEffect(
    () =>
      MultiCaisseSyncService.on('orderEnded', ({ table, numero, montant }) => {
        const place = table ? 'table' : 'order';
        const named = { table: table ?? '' };
        const text = numero
          ? t(`settings.multiCaisse.soldElsewhere.${place}`, {
              ...named,
              ...{ numero, device: `Caisse ${Number(numeroVersPrefixe(numero))}` },
            })
          : t(`settings.multiCaisse.orderGone.${place}`, named);
        if (montant === 0) showInfo(text);
        else {
          const advice = t('settings.multiCaisse.orderGone.money', { montant: formatMontant(montant) });
          showWarning(advice, text, UNTIL_READ);
        }
      }),
    [t, showInfo, showWarning],
  );
  useEffect(() => {
    const shown = new Map<string, string>();
    let read: string[] = [];
    let end = () => {};
    let isOver = false;

    function close(id: string): void {
      read = [...read, id].slice(-50);
      platform.keyValue.set(READ, JSON.stringify(read)).catch(warn);
    }
    function show({ id, table, numeros: [premier, second] }: SoldTwice): void {
      if (shown.has(id) || read.includes(id)) return;
      const text = table
        ? t('settings.multiCaisse.soldTwice.table', { table, premier, second })
        : t('settings.multiCaisse.soldTwice.order', { premier, second });
      const options = { ...UNTIL_READ, onClose: () => close(id) };
      shown.set(id, showWarning(t('settings.multiCaisse.soldTwice.advice'), text, options));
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
        for (const [id, toast] of shown) {
          if (soldTwice(memories.where({ id }).toArray()).length > 0) continue;
          removeToast(toast);
          shown.delete(id);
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
