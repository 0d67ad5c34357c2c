import { useEffect, useEffectEvent, useState } from 'react';
import { cartOperation } from '../../../cart/operation/cartOperation';
import { ticketStore } from '../../../cart/ticketStore';
import { errorText } from '../../../data/errorText';
import { useTranslation } from '../../../i18n/useTranslation';
import { slipsUnderWay } from '../../../tickets/sent/slipsUnderWay';
import { LoadingIndicator } from '../../../ui/LoadingIndicator';
import { useToast } from '../../../ui/toasts/useToast';
import { paymentDialog } from '../../dialog/paymentDialog';
import { SeparationNoteService } from '../../SeparationNoteService';
import { OpenSeparation } from './OpenSeparation';
import { SeparationDialog } from './SeparationDialog';

type Props = {
  visible: boolean;
  /** Everything is paid, or what is left waits on the table. */
  onClose: () => void;
  /** Then a part was paid at least, and the cart is empty. */
  onDone: () => void;
  /** The clock stands back: a part could not be stored. */
  onDateError?: (() => void) | undefined;
};

/** Lets guests pay the open cart's stored order in parts: by articles, or each the same share of the bill. */
export function SeparationNoteModal({ visible, ...others }: Props) {
  return visible ? <Preparation {...others} /> : null;
}

/** The order must hold all that is in the cart, and the kitchen's slips must have ended. */
function Preparation({ onClose, onDone, onDateError }: Omit<Props, 'visible'>) {
  const { t } = useTranslation();
  const { showError } = useToast();
  const [sourceId, setSourceId] = useState<string | null>(null);

  const prepare = useEffectEvent(async (isShown: () => boolean) => {
    try {
      const id = await cartOperation.run(SeparationNoteService.ensurePendingSource);
      // Whatever the kitchen's printer does, who closes the dialog can sell.
      if (id) await slipsUnderWay.ended(id);
      if (!isShown()) return;
      if (id) setSourceId(id);
      else onClose();
    } catch (error) {
      console.error('Préparation de la séparation de note impossible:', error);
      if (!isShown()) return;
      showError(errorText(error, t('modals.separationNote.errors.initFailed')));
      onClose();
    }
  });
  useEffect(() => paymentDialog.show(() => false), []);
  useEffect(() => {
    let isShown = true;
    void prepare(() => isShown);
    return () => {
      isShown = false;
    };
  }, []);

  if (sourceId) {
    const close = () => {
      onClose();
      if (!ticketStore.getSnapshot().hasItems) onDone();
    };
    return <OpenSeparation sourceId={sourceId} onClose={close} onDateError={onDateError} />;
  }
  return (
    <SeparationDialog onClose={onClose}>
      <LoadingIndicator />
    </SeparationDialog>
  );
}
