import type { Imprimante } from '../../data/records';
import type { PrinterPayload } from '../writePrinter';

const timeOf = (date: string | Date | null | undefined) => (date ? new Date(date).getTime() : 0) || 0;

type Here = {
  readonly stored: Pick<Imprimante, 'ownerDeviceId' | 'dateModification' | 'dateCreation'> | null;
  /** Milliseconds since 1970; null for a printer that was never deleted. */
  readonly deletedAt: number | null;
  readonly selfDeviceId: string | null;
};

type Told = Partial<PrinterPayload> & { readonly isDeleted: boolean; readonly timestamp?: number | null };

/** Whether another register tells something of a printer that this one doesn't know better. Its own it always does. */
export function isNewsOfPrinter(told: Told, { stored, deletedAt, selfDeviceId }: Here): boolean {
  if (selfDeviceId && [told.ownerDeviceId, stored?.ownerDeviceId].includes(selfDeviceId)) return false;
  if (told.isDeleted)
    return (told.timestamp ?? 0) >= (stored ? timeOf(stored.dateCreation) : (deletedAt ?? 0));
  if (stored) return timeOf(told.dateModification) > timeOf(stored.dateModification);
  return deletedAt === null || timeOf(told.dateCreation) > deletedAt;
}
