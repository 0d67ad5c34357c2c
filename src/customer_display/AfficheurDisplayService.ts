import { answerOr } from '../data/answerOr';
import { formatQuantite } from '../data/formatQuantite';
import { formatMontant } from '../data/money/formatMontant';
import { arrondiDevise } from '../data/money/getDeviseActive';
import type { AfficheurClient } from '../data/records';
import { AfficheurService } from './AfficheurService';
import { AfficheurVFDService, COLUMNS } from './AfficheurVFDService';
import type { CustomerDisplayContent } from './CustomerDisplayContent';
import { CustomerScreenBridge } from './CustomerScreenBridge';
import { cleanText } from './cleanText';

type Article = { readonly libelle?: string; readonly nom?: string; readonly prix?: number | null };

function nameLine({ libelle, nom }: Article): string {
  const label = libelle || nom;
  return label ? cleanText(label).toUpperCase() : 'ARTICLE INCONNU';
}

function priceLine({ prix }: Article, quantity: number): string {
  if (!prix) return 'PRIX INCONNU';
  const count = formatQuantite(quantity);
  if (count === '1') return formatMontant(prix);
  const total = formatMontant(arrondiDevise(quantity * prix));
  const line = `${count}x ${prix.toFixed(2)} = ${total}`;
  return line.length <= COLUMNS ? line : `${count}x = ${total}`;
}

type Shown = {
  /** Two lines for a serial display. */
  readonly lines: readonly [string, string];
  readonly content: CustomerDisplayContent;
};

async function show(message: string, shownOn: (afficheur: AfficheurClient) => Shown): Promise<boolean> {
  return answerOr(false, message, async () => {
    const afficheur = AfficheurService.getAfficheurClient();
    if (!afficheur) return false;
    const { lines, content } = shownOn(afficheur);
    if (afficheur.modele === 'LCD') {
      CustomerScreenBridge.updateContent(content);
      return true;
    }
    const { port, baudRate, isActif, messageBienvenue, messageAttente } = afficheur;
    const display = { port, baudRate, isActif, messageBienvenue, messageAttente };
    return AfficheurVFDService.sendMessage(display, ...lines);
  });
}

const WELCOME_FAILED = "Erreur lors de l'affichage du message de bienvenue:";

/**
 * Shows single events of a sale on the register's own customer display. Each answer tells whether something was
 * shown; nothing here throws.
 */
export const AfficheurDisplayService = {
  displayArticle: (article: Article, quantity = 1): Promise<boolean> =>
    show("Erreur lors de l'affichage de l'article:", () => {
      const total = arrondiDevise(quantity * (article.prix ?? 0));
      const libelle = article.libelle || article.nom || 'Article';
      return {
        lines: [nameLine(article), priceLine(article, quantity)],
        content: { items: [{ libelle, quantity, total }], total, amountDue: total },
      };
    }),

  displayTotal: (total: number, count: number): Promise<boolean> =>
    show("Erreur lors de l'affichage du total:", () => ({
      lines: [`TOTAL: ${formatMontant(total)}`, `${formatQuantite(count)} article(s)`],
      content: { total, highlightAmountDue: true, amountDue: total },
    })),

  displayWelcome: (): Promise<boolean> =>
    show(WELCOME_FAILED, ({ messageBienvenue, messageAttente }) => ({
      lines: [messageBienvenue || 'Bienvenue !', messageAttente],
      content: { welcomeMessage: messageBienvenue || 'Bienvenue !', welcomeSub: messageAttente },
    })),

  /** The given lines are for a second screen; a serial display shows its own. */
  showWelcomeMessage: (line1: string, line2: string): Promise<boolean> =>
    show(WELCOME_FAILED, ({ messageBienvenue, messageAttente }) => ({
      lines: [messageBienvenue || 'Bienvenue !', messageAttente],
      content: {
        welcomeMessage: line1 || messageBienvenue || 'Bienvenue',
        welcomeSub: line2 || messageAttente,
      },
    })),
};
