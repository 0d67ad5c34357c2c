import type { Teller } from '../ui/Teller';

/**
 * Where a dialog of the catalogue stands: on the settings pages, or on the sale screen ("caisse"). There the back
 * office may be asked first: its lock stops nothing, and guests don't wait for its answer.
 */
export type DialogVariant = 'default' | 'caisse';

/** What a `RecordDialog` has to know of it. */
export const onSaleScreen = (variant: DialogVariant | undefined) => ({
  isLocal: variant === 'caisse',
  mayLeave: variant === 'caisse',
});

/** How a dialog says that something couldn't be stored, in place of a toast with the sale screen's words. */
export type FailureProps = { readonly failed?: string; readonly teller?: Teller };
