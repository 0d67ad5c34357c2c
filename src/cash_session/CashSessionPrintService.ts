import type { SessionCaisse } from '../data/records';
import { escPosCommands } from '../printing/escPosCommands';
import { type Printer, paperFor } from '../printing/paperFor';
import { tellPrintFailure } from '../printing/printFailures';
import { printHere } from '../printing/printHere';
import { construireLignesRecapitulatif } from './construireLignesRecapitulatif';

const CODE_DEVISE = /^\s*[A-Z]{3}\s*$/;

/** Prints what a cash session held, when it is closed and whenever somebody asks again. */
export const CashSessionPrintService = {
  generateContent(session: SessionCaisse, imprimante: Printer): string {
    const { line, rule, cut } = paperFor(imprimante);
    const [, ...lignes] = construireLignesRecapitulatif(session);
    return [
      escPosCommands.reset,
      line('RECAPITULATIF DE SESSION', 'centerDoubleHeightBold'),
      rule('='),
      ...lignes.map((ligne) => (ligne ? line(ligne, CODE_DEVISE.test(ligne) ? 'bold' : 'normal') : '\n')),
      rule('='),
      '\n'.repeat(4),
      cut,
    ].join('');
  },

  /** True when the printer has taken it. Never fails. */
  async imprimerSession(session: SessionCaisse | null | undefined): Promise<boolean> {
    if (!session) return false;
    return printHere({
      kind: 'report',
      textFor: (imprimante) => CashSessionPrintService.generateContent(session, imprimante),
      failure: 'Impression du recapitulatif de session impossible:',
      missing: 'Aucune imprimante de caisse configuree, recapitulatif non imprime.',
    });
  },

  /** Prints a session that was just closed, and tells whoever closed it when nothing comes out. */
  async imprimerFermeture(session: SessionCaisse): Promise<void> {
    if (!(await CashSessionPrintService.imprimerSession(session))) await tellPrintFailure('session');
  },
};
