import { answerOr } from '../../data/answerOr';
import { errorText } from '../../data/errorText';
import { RealmService } from '../../data/RealmService';
import { readSetting } from '../../data/settings/readSetting';
import { writeSurely } from '../../data/writeSurely';
import { i18n } from '../../i18n/i18n';
import { AuthService } from '../../operators/AuthService';
import { messageOf } from '../../platform/messageOf';
import { terminalModelOf } from '../TERMINAL_MODELS';
import { terminalErrorText } from '../terminalErrorText';
import { terminalUse } from '../terminalUse';
import type { ClosingOutcome } from './closeTerminalDay';
import type { Cloture } from './generateClosingTicket';
import { printClosingTicket } from './printClosingTicket';

export type TpeBalanceRunResult = {
  /** The terminal has closed its day. */
  readonly success: boolean;
  readonly printed: boolean;
  /** Why the ticket didn't print. */
  readonly printError?: string | null;
  /** What is to be said when the closing couldn't be stored. */
  readonly storeError?: string | null;
  /** Null when the closing didn't begin. */
  readonly clotureData: Cloture | null;
  readonly error: string | null;
};

const notBegun = (error: string): TpeBalanceRunResult => ({
  success: false,
  printed: false,
  clotureData: null,
  error,
});

/** Why this kind of terminal can't be closed now; null when it can be tried. */
function refusalFor(tpeModel: string): string | null {
  const { t } = i18n;
  const { closing, isDrivenHere, driver } = terminalModelOf(tpeModel);
  if (!closing) return t('services.tpeBalance.yavinUnavailable');
  if (!isDrivenHere()) return t('services.tpeBalance.worldlineAndroidOnly');
  if (!driver.isAvailable()) return t('services.tpeBalance.moduleUnavailable');
  return terminalUse.isBusy ? t('modals.tpeControl.transactionStatus.BUSY') : null;
}

/** The daily closing of the payment terminal: it settles the day's cards and tells what they were. */
export const TpeBalanceService = {
  getActiveTpeModel: (): string => readSetting('tpe_model'),

  /** Every closing that reached for the terminal is stored, and one that succeeded is printed; never throws. */
  async runBalanceAndPersistAndPrint(model?: string | null): Promise<TpeBalanceRunResult> {
    const tpeModel = model || TpeBalanceService.getActiveTpeModel();
    const refusal = refusalFor(tpeModel);
    if (refusal) return notBegun(refusal);
    const { closing, texts } = terminalModelOf(tpeModel);

    let kept: { readonly clotureData: Cloture; readonly storeError: string | null } | null = null;
    const keep = async (outcome: ClosingOutcome, id = 'cloture_tpe_') => {
      const now = new Date();
      const utilisateur = TpeBalanceService._getCurrentUserName();
      const clotureData = { id: id + now.getTime(), dateCreation: now, tpeModel, utilisateur, ...outcome };
      kept = { clotureData, storeError: null };
      kept = { clotureData, storeError: await TpeBalanceService._saveCloture(clotureData) };
    };
    try {
      const end = await terminalUse.run((takenAway) => closing!.close(takenAway, keep));
      if (end === 'not set up') return notBegun(i18n.t(texts.notSetUp));
    } catch (error) {
      if (!kept)
        await keep(
          {
            success: false,
            error: terminalErrorText(error, messageOf(error, i18n.t('services.tpeBalance.unknownError'))),
          },
          'cloture_tpe_err_',
        );
    }
    const { clotureData, storeError } = kept!;
    const { success, error = null } = clotureData;
    const print = success ? await printClosingTicket(clotureData) : { success: false, error: null };
    return { success, printed: print.success, printError: print.error, storeError, clotureData, error };
  },

  printClotureTicketDetailed: printClosingTicket,

  printClotureTicket: async (cloture: Cloture): Promise<boolean> =>
    (await printClosingTicket(cloture)).success,

  /** Answers what is to be said when it couldn't be stored; else null. */
  async _saveCloture(cloture: Cloture): Promise<string | null> {
    try {
      await writeSurely(() => void RealmService.getRealm().create('ClotureTpe', cloture));
      return null;
    } catch (error) {
      console.error('Clôture TPE non enregistrée:', error);
      const reason = errorText(error);
      return i18n.t('services.tpeBalance.notStored', { reason });
    }
  },

  _getCurrentUserName: (): string | null =>
    answerOr(null, 'Utilisateur illisible:', () => AuthService.getCurrentUser()?.nom || null),
};
