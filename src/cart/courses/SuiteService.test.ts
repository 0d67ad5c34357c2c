/*
 * Takes one stored ticket through the call of its first course, then changes the setting that
 * names the courses. Both parts share one fresh register.
 */
import { expect, test } from 'vitest';
import { ConfigurationManagerService } from '../../data/ConfigurationManagerService';
import { expectConsole } from '../../testing/expectConsole';
import { freshRegister } from '../../testing/freshRegister';
import { TicketService } from '../../tickets/TicketService';
import { SuiteService } from './SuiteService';

test('a call is recorded with its time and offers the next course; what is unreadable counts as nothing', async () => {
  // The broken JSON set further down makes getLibellesMap fall back to no names, and that failure
  // is reported under this label.
  expectConsole('SuiteService.getLibellesMap');
  const register = await freshRegister();
  const article = { id: 'steak' };
  // Course 2 is stored before course 1, so the answer 1 below comes from the numbers and not from
  // the order of the lines.
  const id = await TicketService.saveTicket({
    totalTTC: 10,
    lignes: [
      { id: 'a', article, niveauSuite: 2 },
      { id: 'b', article, niveauSuite: 1 },
    ],
  });
  expect(SuiteService.getNextSuiteToCall(id)).toBe(1);
  await SuiteService.recordSuiteAppelee(id, 1);
  expect(SuiteService.getSuitesAppelees(id)).toEqual({ 1: expect.stringMatching(/^\d{4}-.*Z$/) });
  expect(SuiteService.getNextSuiteToCall(id)).toBe(2);
  expect(await SuiteService.recordSuiteAppelee('gone', 1)).toBeNull();

  ConfigurationManagerService.updateConfiguration('niveaux_suite_libelles', '{"2":" Plats "}');
  // The stored name is trimmed; courses 0 and 1 have none and get the default wording.
  expect([0, 1, 2].map(SuiteService.getLibelle)).toEqual(['En direct', 'À suivre 1', 'Plats']);
  ConfigurationManagerService.updateConfiguration('niveaux_suite_libelles', '{');
  expect(SuiteService.getLibelle(2)).toBe('À suivre 2');
  await register.close();
});
