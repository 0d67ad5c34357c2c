import type { LockEvents } from './locks/MultiCaisseLocks';
import type { ChangementBo } from './settings/MultiCaisseSettingsStore';
import type { LinkState } from './transport/MultiCaisseLink';

/** How a print on another register's printer goes. */
export type PrintResult = {
  readonly correlationId: number | null;
  readonly success: boolean;
  readonly error?: string | null;
  /** It waits for that register. */
  readonly queued?: true;
  /** It has waited too long. */
  readonly expired?: true;
  readonly kind?: string;
  readonly targetDeviceId?: string;
  readonly contexte?: Readonly<Record<string, unknown>> | null;
};

export type MeshEvents = LockEvents & {
  /** Of the link to the address set by hand. */
  connectionChange: LinkState;
  /** The back office has switched the mesh on or off, or set another address. */
  configurationBoChange: { readonly changement: ChangementBo };
  /** So many changes wait to be sent. */
  outboxOverflow: { readonly count: number };
  outboxPersistenceFailure: { readonly raison: 'lecture' | 'ecriture' };
  printResult: PrintResult;
  /** An order of the open cart was paid, deleted or moved, most likely at another register. */
  orderEnded: {
    readonly id: string;
    readonly table: string | null;
    /** Of the sale, if it was paid. */
    readonly numero: string | null;
  };
};
