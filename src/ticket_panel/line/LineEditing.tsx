import { useState } from 'react';
import { useTranslation } from '../../i18n/useTranslation';
import type { CartItem } from '../../sale/cart/CartItem';
import { LIGNE_NOTE_MAX_LENGTH } from '../../sale/cart/normaliserNote';
import { ticketActions } from '../../sale/cart/ticketActions';
import { useTicketSelector } from '../../sale/cart/useTicketSelector';
import { SuiteService } from '../../sale/courses/SuiteService';
import { useToast } from '../../ui/toasts/useToast';
import { ChangeSuiteModal } from '../courses/ChangeSuiteModal';
import { TicketNoteModal } from '../notes/TicketNoteModal';
import { ItemEditModal } from './ItemEditModal';

type Props = {
  item: CartItem;
  /** Whether its course can be changed. */
  avecSuite: boolean;
  onClose: () => void;
};

/** What can be done with the line that was chosen. Some of it can't be done yet, and says so. */
export function LineEditing({ item, avecSuite, onClose }: Props) {
  const { t } = useTranslation();
  const { showInfo } = useToast();
  const [shown, setShown] = useState<'line' | 'note' | 'suite'>('line');
  const [quantity, setQuantity] = useState(item.quantity);
  const items = useTicketSelector((cart) => cart.items);
  const { itemId, article, tauxTva, customPrice, remise } = item;

  const thenClose = (change: () => void) => () => {
    change();
    onClose();
  };
  const notYet = () => showInfo(t('notYet.action'));
  return (
    <>
      <ItemEditModal
        visible={shown === 'line'}
        onClose={onClose}
        selectedItem={item}
        modalQuantity={quantity}
        onQuantityChange={setQuantity}
        onSave={thenClose(() =>
          ticketActions.updateQuantity(article.id, quantity, tauxTva, customPrice, remise, itemId),
        )}
        onAddDiscount={notYet}
        onOfferItem={notYet}
        onTransferItem={notYet}
        onRemoveItem={thenClose(() =>
          ticketActions.removeItem(article.id, tauxTva, customPrice, remise, itemId),
        )}
        onChangeSuite={avecSuite ? () => setShown('suite') : undefined}
        onAddNote={() => setShown('note')}
      />
      <TicketNoteModal
        visible={shown === 'note'}
        currentNote={item.commentaire}
        translationPrefix="ticket.components.ligneNote"
        maxLength={LIGNE_NOTE_MAX_LENGTH}
        onClose={onClose}
        onConfirm={(note) => thenClose(() => ticketActions.setItemNote({ itemId, note }))()}
      />
      <ChangeSuiteModal
        visible={shown === 'suite'}
        items={items}
        currentNiveau={item.niveauSuite}
        libelleOf={SuiteService.getLibelle}
        onSelect={(niveau) => thenClose(() => ticketActions.changeItemSuite({ itemId, niveau }))()}
        onClose={onClose}
      />
    </>
  );
}
