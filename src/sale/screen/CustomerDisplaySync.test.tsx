// @vitest-environment jsdom
import { act, cleanup, render } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { paiementActions } from '../../cart/paiements/paiementStore';
import { ticketActions } from '../../cart/ticketActions';
import { ticketStore } from '../../cart/ticketStore';
import { AfficheurService } from '../../customer_display/AfficheurService';
import { CustomerDisplayBroadcast } from '../../customer_display/CustomerDisplayBroadcast';
import { showSuccess, successCard } from '../../payment/dialog/successCard';
import { PaiementProvider } from '../../payment/PaiementProvider';
import { partEncaissee } from '../../payment/separation/partEncaissee';
import type { SeparationContext } from '../../payment/separation/SeparationContext';
import { ModePaiementService } from '../../payment_modes/ModePaiementService';
import { AroundScreen } from '../../testing/AroundScreen';
import { freshRegister } from '../../testing/freshRegister';
import { effectuerPaiementRapide } from '../../ticket_panel/operation/effectuerPaiementRapide';
import { createValeurPartagee } from '../../ui/createValeurPartagee';
import { TicketProvider } from '../start/TicketProvider';
import { CustomerDisplaySync } from './CustomerDisplaySync';

afterEach(cleanup);

// One sale told from start to end; each step builds on the cart and the payments left by the one
// before.
test('the guest is welcomed, sees what is sold, then what is due and given back', async () => {
  const register = await freshRegister();
  // The spy records the calls and still lets them through.
  const shown = vi.spyOn(CustomerDisplayBroadcast, 'updateContent');
  const encaisseVisible = createValeurPartagee(false);
  render(
    <AroundScreen>
      <TicketProvider>
        <PaiementProvider>
          <CustomerDisplaySync encaisseVisible={encaisseVisible} />
        </PaiementProvider>
      </TicketProvider>
    </AroundScreen>,
  );
  // Looks at the latest content only, so it doesn't matter how many updates led to it. After
  // mockClear there is none until something is sent again.
  const last = () => shown.mock.lastCall![0];
  expect(last()).toMatchObject({ items: [], welcomeMessage: 'Bienvenue', welcomeSub: '', amountDue: 0 });

  act(() => void ticketActions.addItem({ id: 'cafe', nom: 'Café', prix: 4.5 }, 2));
  // toEqual, unlike toMatchObject, would also fail if a welcome were still sent along with the
  // items.
  expect(last()).toEqual({
    items: [{ libelle: 'Café', quantity: 2, total: 9 }],
    ...{ total: 9, amountPaid: 0, change: 0, amountDue: 9, highlightAmountDue: false },
  });

  act(() => {
    encaisseVisible.set(true);
    paiementActions.setMontantTotal(9);
    paiementActions.addPaiement({ montant: 10 });
  });
  // 10 paid on 9 gives 1 back; the amount due is 9 - 10, held at 0.
  expect(last()).toMatchObject({ amountPaid: 10, change: 1, amountDue: 0, highlightAmountDue: true });

  // Of a split bill, the guest sees the own part; storing it leaves the change in view.
  const { items } = ticketStore.getSnapshot();
  // The display reads only items and total from the part, so the rest of the context can be left
  // out.
  act(() => partEncaissee.set({ items, total: 4.5 } as Partial<SeparationContext> as SeparationContext));
  expect(last()).toMatchObject({ total: 4.5, change: 1, highlightAmountDue: true });
  shown.mockClear();
  // The tea raises the cart to 13, but the part stands in for the cart on the display, so nothing
  // new is sent.
  act(() => void ticketActions.addItem({ id: 'the', nom: 'Thé', prix: 4 }));
  expect(shown).not.toHaveBeenCalled();
  // Once the part is stored: what is left follows its change.
  act(() => {
    // These belong in one act: the success card must be up by the time the effect sees the
    // payments gone, or the change would vanish from the display.
    partEncaissee.set(null);
    paiementActions.resetPaiements();
    encaisseVisible.set(false);
    showSuccess(4.5, 1);
  });
  expect(shown).not.toHaveBeenCalled();
  // Closing the card lets the cart through again: 9 for the coffees and 4 for the tea, with
  // nothing paid yet.
  act(() => successCard.set(null));
  expect(last()).toMatchObject({ total: 13, amountPaid: 0, amountDue: 13, highlightAmountDue: false });

  // What was paid in one tap stays as long as its card.
  await ModePaiementService.ensureOfflineDefaultPaymentModes();
  await act(effectuerPaiementRapide);
  expect(ticketStore.getSnapshot().hasItems).toBe(false);
  // The cart is already empty, but the card of the quick payment still holds the display at 13.
  expect(last()).toMatchObject({ total: 13 });
  act(() => successCard.set(null));
  expect(last()).toMatchObject({ items: [], total: 0, welcomeMessage: 'Bienvenue' });
  // The cart doesn't change here; the new display record alone has to bring its welcome into view.
  act(() => void AfficheurService.createAfficheur({ isActif: true, messageBienvenue: 'Salut' }));
  expect(last()).toMatchObject({ items: [], welcomeMessage: 'Salut' });
  await register.close();
});
