import { useEffect, useEffectEvent, useMemo, useRef, useState } from 'react';
import { abandonnerPanier } from '../../../cart/operation/abandonnerPanier';
import { hasUnstoredMoney, unstoredPayments } from '../../../cart/paiements/hasUnstoredMoney';
import { paiementActions, paiementStore } from '../../../cart/paiements/paiementStore';
import { remembered } from '../../../data/remembered';
import { useRemembered } from '../../../data/useRemembered';
import { useTranslation } from '../../../i18n/useTranslation';
import { useToast } from '../../../ui/toasts/useToast';
import { joinOpenCart } from '../../moves/joinOpenCart';
import { SeparationNoteService } from '../../SeparationNoteService';
import { type Divisions, divisionsApres } from '../divisionsApres';
import type { PartItem } from '../PartItem';
import type { SeparationContext } from '../SeparationContext';
import type { Choix } from './Choix';
import { choixDeLigne } from './choixDeLigne';

export type Mode = 'article' | 'convives';

type Part = {
  readonly context: SeparationContext;
  readonly items: readonly PartItem[];
  /** Everything that was left to pay. */
  readonly isRest: boolean;
};

const { getRemainder, getSeparationConvives, preparePart } = SeparationNoteService;
const { buildConviveParts, buildPartTicket, explodeLine } = SeparationNoteService;

const FEWEST_CONVIVES = 2;

const quantitesDe = (items: readonly PartItem[]) =>
  JSON.stringify(items.map(({ itemId, quantity }) => [itemId, quantity]));

/** The bill of a stored order while it is split: what can be chosen, what is, and the part that is being paid. */
export function useSeparation(sourceId: string, onClose: () => void) {
  const { t } = useTranslation();
  const { showError, showInfo } = useToast();
  const reste = useRemembered(
    useMemo(
      () =>
        remembered(['Ticket', 'LigneTicket', 'SousArticle', 'Article', 'Configuration'], () => ({
          ...getRemainder(sourceId),
          convives: getSeparationConvives(sourceId),
        })),
      [sourceId],
    ),
  );
  const { items, remiseGlobale, convives } = reste;
  const [mode, setMode] = useState<Mode>(convives ? 'convives' : 'article');
  const [nombre, setNombre] = useState(FEWEST_CONVIVES);
  const [divisions, setDivisions] = useState<Divisions>({});
  const [chosen, setChosen] = useState<readonly string[]>([]);
  const [hasPaid, setHasPaid] = useState(convives !== null);
  const [part, setPart] = useState<Part | null>(null);

  // What isn't due any more though nobody has paid it here was sold elsewhere: the split begins anew with what is left.
  const [known, setKnown] = useState(() => quantitesDe(items));
  if (!part && known !== quantitesDe(items)) {
    setKnown(quantitesDe(items));
    setDivisions({});
    setChosen([]);
    if (hasPaid && !convives) {
      setMode('article');
      setNombre(FEWEST_CONVIVES);
      setHasPaid(false);
    }
  }

  // Whoever was paying a part reads what became of that.
  const before = useRef({ known, part });
  const tellChange = useEffectEvent(() => {
    if (items.length > 0) showInfo(t('modals.encaissement.errors.partChanged'));
  });
  useEffect(() => {
    const isOther = before.current.known !== known;
    if (isOther && !part && !before.current.part) tellChange();
    before.current = { known, part };
  }, [known, part]);

  const { convivesTotal, convivesRestants } = convives ?? { convivesTotal: nombre, convivesRestants: nombre };
  /** With its share of the discount on the whole bill. */
  const costOf = (partItems: readonly PartItem[]) =>
    buildPartTicket({ partItems, sourceItems: items, sourceRemiseGlobale: remiseGlobale }).total;
  const choix: readonly Choix[] =
    mode === 'article'
      ? items.flatMap((item) => explodeLine(item, divisions[item.itemId] ?? 1)).map(choixDeLigne)
      : buildConviveParts(items, convivesRestants).map(({ index, items: own }) => ({
          id: String(index),
          nombre: String(index + 1),
          nom: `${t('modals.separationNote.convives.part')} ${index + 1}`,
          total: costOf(own),
          items: own,
        }));
  const selection = choix.filter(({ id }) => chosen.includes(id));
  const partItems = selection.flatMap((choice) => choice.items);
  const total = partItems.length > 0 ? costOf(partItems) : 0;

  /** The guests who are left after this many have paid are stored with the part. */
  function pay(paid: readonly PartItem[], guests: number, isRest: boolean): void {
    const after = { convivesTotal, convivesRestants: Math.max(0, convivesRestants - guests) };
    const context = preparePart(sourceId, paid, mode === 'convives' ? after : null);
    setPart({ context, items: paid, isRest });
  }

  function leave(isPaid: boolean): void {
    // A card may have been charged after its dialog had gone: that money stays with the cart.
    if (!hasUnstoredMoney()) {
      if (isPaid) abandonnerPanier();
      else paiementActions.resetPaiements();
    }
    onClose();
  }

  // Whoever pays the last part here leaves at once: all was sold or moved elsewhere.
  const isOver = !part && items.length === 0;
  const end = useEffectEvent(() => {
    joinOpenCart();
    onClose();
  });
  useEffect(() => {
    if (isOver) end();
  }, [isOver]);

  return {
    mode,
    /** A part was paid: the others are paid in the same way. */
    isLocked: hasPaid,
    convivesTotal,
    convivesRestants,
    choix,
    selection,
    partItems,
    total,
    part,

    changeMode(next: Mode): void {
      if (hasPaid || next === mode) return;
      setMode(next);
      setNombre(FEWEST_CONVIVES);
      setDivisions({});
      setChosen([]);
    },

    changeConvives(next: number): void {
      if (hasPaid) return;
      setNombre(next);
      setChosen([]);
    },

    toggle: (id: string): void =>
      setChosen((ids) => (ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id])),

    divide(id: string, n: number): void {
      setDivisions((present) => ({ ...present, [id]: n }));
      setChosen((ids) => ids.filter((other) => other !== id));
    },

    paySelection(): void {
      if (total > 0) pay(partItems, selection.length, false);
    },

    payRest(): void {
      if (items.length > 0) pay(items, convivesRestants, true);
    },

    /** Back to the choice. Money that was taken can't stay behind: no other part could tell whose it is. */
    cancelPart(): void {
      const isOnOrder = paiementStore.getSnapshot().paiements.length > 0;
      if (unstoredPayments().length > 0) showError(t('modals.separationNote.errors.partPaid'));
      else if (isOnOrder) onClose();
      else setPart(null);
    },

    /** The part is stored. */
    endPart(): void {
      if (part?.isRest || getRemainder(sourceId).isEmpty) {
        leave(true);
        return;
      }
      // Without them, the split begins anew as after any change elsewhere.
      if (mode === 'article' || getSeparationConvives(sourceId))
        setKnown(quantitesDe(getRemainder(sourceId).items));
      setDivisions(divisionsApres(divisions, part?.items ?? []));
      setChosen([]);
      setHasPaid(true);
      setPart(null);
    },

    /** What isn't paid waits on the table. */
    holdRest: () => leave(hasPaid),
  };
}
