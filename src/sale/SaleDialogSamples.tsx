/*
 * Lists a button for each sample dialog and shows the one last pressed, filled with fixed data.
 * The name of the shown sample is the only state shared between them: a press sets it, the
 * matching entry of the table is then called for its element, and `onClose` clears it again. Most
 * confirmations do nothing, so the dialogs can be tried without a sale behind them. Samples that
 * need state or the theme are small components of their own.
 */
import { type ReactNode, useState } from 'react';
import type { CartItem } from '../cart/CartItem';
import { PriceInputModal } from '../cart/entry/PriceInputModal';
import { QuantityModal } from '../cart/entry/QuantityModal';
import { TicketStoreContext } from '../cart/ticketContexts';
import { ticketStore } from '../cart/ticketStore';
import type { SerializedGroupeOptions } from '../data/preload/SerializedArticle';
import { ClearCartModal } from '../ticket_panel/ClearCartModal';
import { DiscountModal } from '../ticket_panel/discount/DiscountModal';
import { ManualDiscountModal } from '../ticket_panel/discount/ManualDiscountModal';
import { ItemEditModal } from '../ticket_panel/line/ItemEditModal';
import { OfferQuantityModal } from '../ticket_panel/line/OfferQuantityModal';
import { TicketNoteBar } from '../ticket_panel/notes/TicketNoteBar';
import { TicketNoteModal } from '../ticket_panel/notes/TicketNoteModal';
import { TableSelectionModal } from '../ticket_panel/table/TableSelectionModal';
import { TableTransferModal } from '../ticket_panel/table/TableTransferModal';
import { Button } from '../ui/Button';
import { RANGEES_SAISIE } from '../ui/keypad/touches';
import { useTheme } from '../ui/theme/useTheme';
import { BarcodeUnknownDialog } from './barcode/BarcodeUnknownDialog';
import { OptionsModal } from './options/OptionsModal';

/**
 * Turns a record of names and prices into a group of options: `{ Lard: 2.5 }` gives one
 * sub-article with "Lard" as its id, nom and libelle, at 2.5. The names must differ within a
 * group, since each is a key of the record, and the label of the group serves as its id.
 */
function group(
  libelle: string,
  [choixMin, choixMax]: [number, number],
  options: Record<string, number>,
): SerializedGroupeOptions {
  const sousArticles = Object.entries(options).map(([nom, prix]) => ({
    id: nom,
    nom,
    libelle: nom,
    prix,
    prixSurPlace: null,
    prixEmporte: null,
    prixType: 'fixe',
    typeArticle: 'sous_article',
    actif: true,
    familleId: null,
  }));
  return {
    id: libelle,
    libelle,
    choixMin,
    choixMax,
    forcerPrix: false,
    prixForce: null,
    actif: true,
    sousArticles,
  };
}

/**
 * Each pair is the least and the most choices: [1, 1] for the bread and the cooking, [0, 2] for
 * the sauces. The groups vary in bounds and in number of options, so the options dialog has
 * several cases to lay out.
 */
const BURGER = {
  id: 'burger',
  nom: 'Burger du chef',
  libelle: 'Burger du chef',
  prix: 18.5,
  prixType: 'fixe',
  groupesOptions: [
    group('Pain', [1, 1], { 'Pain brioché': 0 }),
    group('Cuisson', [1, 1], { Bleu: 0, Saignant: 0, 'À point': 0, 'Bien cuit': 0 }),
    group('Sauces', [0, 2], { Mayonnaise: 1.5, Ketchup: 0.5, Curry: 0.8, 'Sauce au poivre vert': 2 }),
    group('Suppléments', [0, 0], { Lard: 2.5, 'Fromage à raclette': 3, Avocat: 2.5, 'Œuf au plat': 2 }),
  ],
};

/**
 * The amounts agree with each other, so keep them in step: 3 x 18.5 = 55.5, less the discount of
 * 5.5, gives 50. The tax is contained in that total: 50 x 8.1 / 108.1 = 3.75, rounded.
 */
const LINE: CartItem = {
  itemId: 'line',
  article: BURGER,
  quantity: 3,
  quantityOnHold: 0,
  prixUnitaire: 18.5,
  prixUnitaireBase: 18.5,
  remise: 5.5,
  total: 50,
  tauxTva: 8.1,
  montantTva: 3.75,
  customPrice: null,
  niveauSuite: 1,
  commentaire: null,
};

/**
 * Long on purpose of layout: both the note dialog and the note bar have to cope with it.
 */
const NOTE = 'Allergie aux noix, table près de la fenêtre, gâteau d’anniversaire au dessert';
const nothing = () => {};

/**
 * A function rather than a finished element, so that a dialog is created only once it is shown.
 */
type Sample = (open: { visible: boolean; onClose: () => void }) => ReactNode;

/**
 * The key is at once the title of the button, its React key and the value held in `shown`. "Ticket
 * note" is also named by the note bar below, so rename it in both places.
 */
const SAMPLES: Record<string, Sample> = {
  Quantity: (open) => <QuantityModal {...open} article={BURGER} onConfirm={nothing} />,
  Options: (open) => <OptionsModal {...open} article={BURGER} quantity={3} onConfirm={nothing} />,
  Price: (open) => (
    <PriceInputModal {...open} article={{ prixType: 'ouvert' }} quantity={4} onConfirm={nothing} />
  ),
  'Price given back': (open) => (
    <PriceInputModal {...open} article={{ prixType: 'ouvert_negatif' }} onConfirm={nothing} />
  ),
  'Discount on a line': (open) => <DiscountModal {...open} item={LINE} onConfirm={nothing} />,
  'Discount on the cart': (open) => <ManualDiscountModal {...open} onConfirm={nothing} />,
  'Ticket note': (open) => <TicketNoteModal {...open} currentNote={NOTE} onConfirm={nothing} />,
  'Line note': (open) => (
    <TicketNoteModal
      {...open}
      currentNote={null}
      translationPrefix="ticket.components.ligneNote"
      maxLength={60}
      onConfirm={nothing}
    />
  ),
  // Rendered as a component because it holds state. These entries are called as plain functions
  // while the parent renders, so a hook used directly in one would join the parent's hooks and
  // change their number from one sample to the next.
  Line: (open) => <LineSample {...open} />,
  Offer: (open) => <OfferQuantityModal {...open} item={LINE} onConfirm={nothing} />,
  Table: (open) => <TableSample {...open} />,
  'Table transfer': (open) => <TableSample {...open} from={12} />,
  'Clear the cart': (open) => <ClearCart {...open} />,
  'Unknown barcode': (open) => <BarcodeUnknownDialog {...open} unknownCode="7610000200012" />,
};

/** The dialogs of the sale, as an operator meets them. */
export function SaleDialogSamples() {
  const { colors } = useTheme();
  // Undefined means that no dialog is up. Closing removes the element altogether, so what was
  // typed in a sample is gone when it is opened again.
  const [shown, setShown] = useState<string>();
  const onClose = () => setShown(undefined);
  // The samples get the same `ticketStore` that the sale uses, not a separate one.
  return (
    <TicketStoreContext value={ticketStore}>
      {Object.keys(SAMPLES).map((name) => (
        <Button key={name} variant="surface" title={name} onPress={() => setShown(name)} />
      ))}
      {shown ? SAMPLES[shown]?.({ visible: true, onClose }) : null}
      <TicketNoteBar note={NOTE} colors={colors} onPress={() => setShown('Ticket note')} />
    </TicketStoreContext>
  );
}

type Open = { visible: boolean; onClose: () => void };

function LineSample(open: Open) {
  // Only the number in the dialog changes. `LINE` is a constant, so its total stays at 50 whatever
  // quantity is entered, and saving merely closes.
  const [quantity, setQuantity] = useState(LINE.quantity);
  return (
    <ItemEditModal
      {...open}
      selectedItem={LINE}
      modalQuantity={quantity}
      onQuantityChange={setQuantity}
      onSave={open.onClose}
      onAddDiscount={nothing}
      onOfferItem={nothing}
      onTransferItem={nothing}
      onRemoveItem={nothing}
      onAddNote={nothing}
      onChangeSuite={nothing}
    />
  );
}

/**
 * One keypad state serves two dialogs: without `from` a table is selected, with it the ticket of
 * that table is transferred.
 */
function TableSample({ from, ...open }: Open & { from?: number }) {
  const [table, setTable] = useState('');
  const keypad = {
    numericPadButtons: RANGEES_SAISIE.flat(),
    // "C" empties the entry, and every other key is appended as text: "1" then "2" gives "12", and
    // a leading zero is kept. The updater form lets two quick presses both count.
    onNumericInput: (key: string) => setTable((typed) => (key === 'C' ? '' : typed + key)),
    onConfirm: open.onClose,
  };
  // Compared with undefined rather than tested for truth, so that 0 would still count as a source
  // table.
  return from === undefined ? (
    <TableSelectionModal {...open} {...keypad} inputTableNumber={table} />
  ) : (
    <TableTransferModal
      {...open}
      {...keypad}
      sourceTableNumber={from}
      destinationTableNumber={table || '-'}
    />
  );
}

/**
 * A component of its own because it reads the colours through a hook.
 */
function ClearCart(open: Open) {
  const { colors } = useTheme();
  return <ClearCartModal {...open} colors={colors} onConfirm={nothing} />;
}
