import { act, render } from '@testing-library/react';
import { type ComponentProps, useState } from 'react';
import { paiementActions } from '../cart/paiements/paiementStore';
import { ticketActions } from '../cart/ticketActions';
import { ticketStore } from '../cart/ticketStore';
import { SoldElsewhereToasts } from '../mesh/SoldElsewhereToasts';
import { EncaissementModal } from '../payment/dialog/EncaissementModal';
import { PaiementProvider } from '../payment/PaiementProvider';
import { TicketProvider } from '../sale/start/TicketProvider';
import { Button } from '../ui/Button';
import { AroundScreen } from './AroundScreen';

type Props = Partial<ComponentProps<typeof EncaissementModal>>;

/** What the ticket panel does around the dialog. */
function Caisse(props: Props) {
  const [isPaying, setIsPaying] = useState(false);
  return (
    <>
      <Button
        title="Encaissement"
        onPress={() => {
          paiementActions.setMontantTotal(ticketStore.getSnapshot().total);
          setIsPaying(true);
        }}
      />
      <EncaissementModal
        {...props}
        visible={isPaying}
        onClose={() => setIsPaying(false)}
        onValidate={() => setIsPaying(false)}
      />
    </>
  );
}

/** The button that opens the payment dialog, and a cart of this much; null leaves the cart as it is. */
export async function payCart(total: number | null, props: Props = {}): Promise<void> {
  if (total !== null) ticketStore.dispatch({ type: 'LOAD_TICKET', payload: {} });
  paiementActions.resetPaiements();
  const screen = (
    <TicketProvider>
      <PaiementProvider>
        <Caisse {...props} />
        <SoldElsewhereToasts />
      </PaiementProvider>
    </TicketProvider>
  );
  render(screen, { wrapper: AroundScreen });
  // The cart of the last run is looked for first.
  await act(async () => {});
  if (total !== null) act(() => void ticketActions.addItem({ id: 'menu', nom: 'Menu du jour', prix: total }));
}
