import { answerOr } from '../../data/answerOr';
import { RealmService } from '../../data/RealmService';
import { isOn } from '../../data/settings/isOn';
import { readSetting } from '../../data/settings/readSetting';
import { writeSurely } from '../../data/writeSurely';
import { isObject } from '../../platform/isObject';
import { type CalledCourses, getNextSuiteToCall, resolveNiveauLibelle } from './courses';

function readObject(text: string | null | undefined): Readonly<Record<string, unknown>> {
  const value: unknown = JSON.parse(text || '{}');
  return isObject(value) ? value : {};
}

const findTicket = (id: string) => RealmService.getReadable().find('Ticket', id);

/** The courses of a meal: what they are called, and which of them the kitchen was asked for. */
export const SuiteService = {
  isActive(): boolean {
    return answerOr(false, 'SuiteService.isActive:', () => isOn('gestion_suites_active'));
  },

  /** The names that the back office gives them, by number. */
  getLibellesMap(): Readonly<Record<string, unknown>> {
    return answerOr({}, 'SuiteService.getLibellesMap:', () =>
      readObject(readSetting('niveaux_suite_libelles')),
    );
  },

  getLibelle: (niveau: number): string => resolveNiveauLibelle(niveau, SuiteService.getLibellesMap()),

  getSuitesAppelees(ticketId: string): CalledCourses {
    return answerOr({}, 'SuiteService.getSuitesAppelees:', () =>
      readObject(findTicket(ticketId)?.suitesAppelees),
    );
  },

  getNextSuiteToCall(ticketId: string): number | null {
    return answerOr(null, 'SuiteService.getNextSuiteToCall:', () =>
      getNextSuiteToCall(findTicket(ticketId)?.lignes ?? [], SuiteService.getSuitesAppelees(ticketId)),
    );
  },

  /** Null when there is no such ticket or it can't be written. `alongside` writes what is stored with it, or not at all. */
  recordSuiteAppelee(ticketId: string, niveau: number, alongside = () => {}): Promise<CalledCourses | null> {
    return answerOr(null, 'Suites appelées non enregistrées:', async () => {
      const ticket = findTicket(ticketId);
      if (!ticket) return null;
      const suites = { ...readObject(ticket.suitesAppelees), [niveau]: new Date().toISOString() };
      await writeSurely(() => {
        alongside();
        RealmService.getRealm().createOrUpdate('Ticket', {
          id: ticketId,
          suitesAppelees: JSON.stringify(suites),
        });
      });
      return suites;
    });
  },
};
