// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import type { ReactNode } from 'react';
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import type { CartItem } from '../cart/CartItem';
import { PriceInputModal } from '../cart/entry/PriceInputModal';
import { QuantityModal } from '../cart/entry/QuantityModal';
import { TicketProvider } from '../sale/start/TicketProvider';
import { AroundScreen } from '../testing/AroundScreen';
import { findButton } from '../testing/findButton';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { resizeWindow } from '../testing/resizeWindow';
import { DiscountModal } from './discount/DiscountModal';
import { ManualDiscountModal } from './discount/ManualDiscountModal';
import { ItemEditModal } from './line/ItemEditModal';
import { OfferQuantityModal } from './line/OfferQuantityModal';
import { TicketNoteModal } from './notes/TicketNoteModal';

/**
 * One register serves all the tests here: it is set up before the first and closed after the last.
 */
let register: TestRegister;
beforeAll(async () => {
  register = await freshRegister();
});
afterAll(() => register.close());
// A dialog left on the screen would be found by the next test too, and `getByText` throws when two
// elements match.
afterEach(cleanup);

/**
 * Three units at 5.00 make 15.00, and the discount of 3.00 leaves the total of 12.00. The tests
 * below count on these figures agreeing.
 */
const LINE: CartItem = {
  itemId: 'line',
  article: { id: 'the', libelle: 'Thé', nom: 'Thé' },
  quantity: 3,
  quantityOnHold: 0,
  prixUnitaire: 5,
  prixUnitaireBase: 5,
  remise: 3,
  total: 12,
  tauxTva: 8.1,
  montantTva: 0.9,
  niveauSuite: 0,
  commentaire: null,
};
/**
 * Closing does nothing in most tests, so a dialog stays on the screen after its confirm button and
 * can be pressed again.
 */
const nothing = () => {};
const show = (dialog: ReactNode) => render(dialog, { wrapper: AroundScreen });

/**
 * Each button is looked up only when its turn comes, since an earlier press can change what is
 * shown: "Offrir (2)" exists only once the quantity is 2. `fireEvent` lets React render before the
 * next lookup.
 */
function press(...names: string[]) {
  for (const name of names) fireEvent.click(findButton(name));
}

test('a quantity is a whole number from 1 to 99', () => {
  const onConfirm = vi.fn();
  const onClose = vi.fn();
  const quantity = { visible: true, article: LINE.article, onConfirm, onClose };
  show(<QuantityModal {...quantity} initialQuantity={150} />);
  press('Ajouter');
  expect(screen.getByText('La quantité ne peut pas dépasser 99')).toBeTruthy();
  // The refusal has to be dismissed first; even then the 150 hasn't been confirmed.
  press('OK');
  expect(onConfirm).not.toHaveBeenCalled();
  cleanup();

  // The same mocks serve both dialogs, so a single close also proves that the refused 150 left its
  // dialog open. A typed 0 doesn't count: 1 is what gets confirmed.
  show(<QuantityModal {...quantity} />);
  press('0', 'Ajouter');
  expect(onConfirm.mock.calls).toEqual([[1]]);
  expect(onClose).toHaveBeenCalledTimes(1);
});

test('an open price is asked for one unit and shown for all', () => {
  const article = { prixType: 'ouvert_negatif' };
  const onConfirm = vi.fn();
  show(<PriceInputModal visible article={article} quantity={2} onConfirm={onConfirm} onClose={nothing} />);
  // With no price typed, confirming does nothing.
  press('Confirmer');
  expect(onConfirm).not.toHaveBeenCalled();
  // The keys are typed without a sign, and the article's price type makes the price negative: 12.5
  // becomes -12.5 for one unit, and twice that is the -25.00 on show. What is handed on is the
  // price of one unit.
  press('1', '2', '.', '5');
  expect(screen.getByText('Total pour 2 articles')).toBeTruthy();
  expect(screen.getByText('-25.00 CHF')).toBeTruthy();
  press('Confirmer');
  expect(onConfirm.mock.calls).toEqual([[article, 2, -12.5]]);
});

test('a new discount takes the place of the one that the line has', () => {
  const onConfirm = vi.fn();
  // The wide layout is needed here, since it is the one that writes the amount with its currency
  // in the preview.
  resizeWindow(1280, 800);
  show(<DiscountModal visible item={LINE} onConfirm={onConfirm} onClose={nothing} />);
  expect(screen.getByText('3 × 5.00 CHF = 15.00 CHF')).toBeTruthy();
  // The 10 was typed as a percentage and goes when the type changes, so the entry is 2.02 and not
  // 102.02. Taken from 15.00 it leaves 12.98, shown as 13.00, and the discount shown shrinks to
  // 2.00 to match. The callback still gets the 2.02 as typed.
  press('1', '0', 'Montant (CHF)', '2', '.', '0', '2');
  expect(screen.getByText('13.00 CHF')).toBeTruthy();
  expect(screen.getByText('-2.00 CHF')).toBeTruthy();
  press('Appliquer');
  expect(onConfirm.mock.calls).toEqual([[2.02, 'amount', 2.02]]);
});

test('the first key replaces the discount that was there: 10 % made 20 % is not 100 %', () => {
  const onConfirm = vi.fn();
  const currentRemise = { type: 'pourcentage', valeur: 10, libelle: '' };
  const dialog = (
    <ManualDiscountModal visible currentRemise={currentRemise} onConfirm={onConfirm} onClose={nothing} />
  );
  render(<TicketProvider>{dialog}</TicketProvider>, { wrapper: AroundScreen });
  // The first press confirms the proposed 10 untouched. If the 2 were added to it, 102 would be
  // refused and the 0 would then make 100, so the 2 has to start a new entry.
  press('Appliquer', '2', '0', 'Appliquer');
  expect(onConfirm.mock.calls).toEqual([
    ['pourcentage', 10],
    ['pourcentage', 20],
  ]);
});

test('what is given back to a guest takes no discount, and none is promised', () => {
  const onConfirm = vi.fn();
  // Only the narrow layout keeps its preview when nothing can be taken off, and the last check
  // reads the unchanged -12.00 there. The header holds that amount within a longer text, which
  // doesn't match.
  resizeWindow(390, 844);
  show(
    <DiscountModal
      visible
      item={{ ...LINE, total: -12, remise: 0 }}
      onConfirm={onConfirm}
      onClose={nothing}
    />,
  );
  press('1', '0', 'Appliquer');
  expect(onConfirm).not.toHaveBeenCalled();
  expect(screen.getByText('-12.00 CHF')).toBeTruthy();
});

test('the quantity of a line is stepped down to 1 at the lowest, or typed', () => {
  const onQuantityChange = vi.fn();
  const edit = (
    <ItemEditModal
      visible
      selectedItem={{ ...LINE, quantity: 1.5 }}
      modalQuantity={1.5}
      onQuantityChange={onQuantityChange}
      onClose={nothing}
      onSave={nothing}
      onAddDiscount={nothing}
      onOfferItem={nothing}
      onTransferItem={nothing}
      onRemoveItem={nothing}
    />
  );
  show(edit);
  // One step down from 1.5 would be 0.5, so it stops at 1. The mock doesn't feed the new quantity
  // back, and the 12 is typed while the dialog is still given 1.5.
  press('Diminuer', 'Quantité');
  press('1', '2', 'Ajouter');
  expect(onQuantityChange.mock.calls).toEqual([[1], [12]]);
  press('Supprimer');
  expect(screen.queryByText('Note')).toBeNull();
});

test('all units of a line are offered unless fewer are chosen', () => {
  const onConfirm = vi.fn();
  show(<OfferQuantityModal visible item={LINE} onConfirm={onConfirm} onClose={nothing} />);
  // The count starts at all 3 units, so the step up changes nothing and the step down gives 2. The
  // button carries the count in its name, which checks it before the callback does.
  press('Augmenter', 'Diminuer', 'Offrir (2)');
  expect(onConfirm.mock.calls).toEqual([[2]]);
});

test('a note that says nothing is none, and only a stored one can be cleared', () => {
  const onConfirm = vi.fn();
  const note = { visible: true, onConfirm, onClose: nothing };
  show(<TicketNoteModal {...note} currentNote={null} />);
  // Two blanks count as characters while typing, yet they are stored as null, the same as no note.
  fireEvent.change(screen.getByRole('textbox'), { target: { value: '  ' } });
  expect(screen.getByText('2 / 240 caractères')).toBeTruthy();
  expect(screen.queryByText('Effacer le commentaire')).toBeNull();
  press('Enregistrer');
  cleanup();
  show(<TicketNoteModal {...note} currentNote="Sans sel" />);
  // Both presses act on one dialog: saving hands back the note as it was, and clearing hands back
  // null.
  press('Enregistrer', 'Effacer le commentaire');
  expect(onConfirm.mock.calls).toEqual([[null], ['Sans sel'], [null]]);
});
