import { answerOr } from '../data/answerOr';
import { formatMontant } from '../data/money/formatMontant';
import type { AfficheurClient } from '../data/records';
import { AfficheurService } from './AfficheurService';
import { AfficheurVFDService } from './AfficheurVFDService';
import { cleanText } from './cleanText';

type Article = { readonly libelle?: string; readonly nom?: string; readonly prix?: number | null };

function nameLine({ libelle, nom }: Article): string {
  const label = libelle || nom;
  return label ? cleanText(label).toUpperCase() : 'ARTICLE INCONNU';
}

function priceLine({ prix }: Article, quantity: number): string {
  if (!prix) return 'PRIX INCONNU';
  if (quantity === 1) return formatMontant(prix);
  return `${quantity}x ${prix.toFixed(2)} = ${formatMontant(quantity * prix)}`;
}

/** Two lines for the serial display in use. The register can't drive a second screen yet. */
async function show(linesFor: (afficheur: AfficheurClient) => readonly [string, string]): Promise<boolean> {
  return answerOr(false, "Erreur d'affichage client:", async () => {
    const afficheur = AfficheurService.getAfficheurClient();
    if (!afficheur || afficheur.modele === 'LCD') return false;
    const { port, baudRate, isActif, messageBienvenue, messageAttente } = afficheur;
    const display = { port, baudRate, isActif, messageBienvenue, messageAttente };
    return AfficheurVFDService.sendMessage(display, ...linesFor(afficheur));
  });
}

/**
 * Shows single events of a sale on the register's own customer display. Each answer tells whether something was
 * shown; nothing here throws.
 */
export const AfficheurDisplayService = {
  displayArticle: (article: Article, quantity = 1): Promise<boolean> =>
    show(() => [nameLine(article), priceLine(article, quantity)]),

  displayTotal: (total: number, count: number): Promise<boolean> =>
    show(() => [`TOTAL: ${formatMontant(total)}`, `${count} article(s)`]),

  displayWelcome: (): Promise<boolean> =>
    show(({ messageBienvenue, messageAttente }) => [messageBienvenue || 'Bienvenue !', messageAttente]),

  /** The given lines are for a second screen; a serial display shows its own. */
  showWelcomeMessage: (_line1: string, _line2: string): Promise<boolean> =>
    AfficheurDisplayService.displayWelcome(),
};
