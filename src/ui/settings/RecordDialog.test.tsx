// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import { ConfigAuthorityService } from '../../data/ConfigAuthorityService';
import { AroundScreen } from '../../testing/AroundScreen';
import { expectConsole } from '../../testing/expectConsole';
import { findButton } from '../../testing/findButton';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { TextField } from '../TextField';
import { RecordDialog } from './RecordDialog';

/**
 * Opened once and shared by the tests below, so whatever one of them changes outside its page has
 * to be put back for the next.
 */
let register: TestRegister;
beforeAll(async () => {
  register = await freshRegister();
});
afterAll(() => register.close());
/**
 * What was stored, in order, with `deleted` standing for a deletion. It is emptied in place, as
 * the page's functions write to this same array.
 */
const stored: string[] = [];
beforeEach(() => {
  stored.length = 0;
});
// Unmounting the page doesn't undo the lock, which is set on the service. Without the reset, the
// deletion test would start with the lock left by the cases before it.
afterEach(() => {
  cleanup();
  ConfigAuthorityService.setCatalogLocked(false);
});

/**
 * Owns the field's value and draws the dialog only while it is open, as `RecordDialog` expects.
 * The typed name picks the outcome of a save: `broken` throws, an empty one asks for a correction,
 * and others are stored.
 */
function Page({ isLocal }: { isLocal?: boolean }) {
  const [isOpen, setIsOpen] = useState(true);
  const [name, setName] = useState('');
  function save(): string | null {
    if (name === 'broken') throw new Error('disk I/O error');
    if (!name) return 'Il manque un nom';
    stored.push(name);
    return null;
  }
  return isOpen ? (
    <RecordDialog
      title="Remise"
      texts={{ saved: 'Enregistrée', failed: 'Pas enregistrée' }}
      save={save}
      deletion={{
        label: 'Supprimer la remise',
        question: { title: 'Supprimer ?', confirmText: 'Supprimer' },
        // Fails for the same name as `save`, so typing it is enough to test either failure.
        run: () => {
          if (name === 'broken') throw new Error('disk I/O error');
          stored.push('deleted');
        },
        deleted: 'Supprimée',
        failed: 'Pas supprimée',
      }}
      isLocal={isLocal}
      onClose={() => setIsOpen(false)}
    >
      <TextField label="Nom" value={name} onChangeText={setName} />
    </RecordDialog>
  ) : null;
}

/**
 * A string has to match the whole accessible name: `Supprimer` finds the button that confirms, not
 * `Supprimer la remise`.
 */
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));
/**
 * Replaces the whole value at once: `Staff` typed after `broken` gives `Staff`.
 */
const type = (value: string) => fireEvent.change(screen.getByLabelText('Nom'), { target: { value } });

test('the dialog stays with what was typed until it is stored', () => {
  const error = expectConsole('Erreur lors de la sauvegarde');
  render(<Page />, { wrapper: AroundScreen });
  press('Sauvegarder');
  expect(screen.getByText('Il manque un nom')).toBeTruthy();
  type('broken');
  press('Sauvegarder');
  expect(screen.getByText('Pas enregistrée')).toBeTruthy();
  // One entry after two attempts: the thrown error is logged, the missing name isn't.
  expect(error).toHaveLength(1);
  expect(screen.getByLabelText<HTMLInputElement>('Nom').value).toBe('broken');
  type('Staff');
  press('Sauvegarder');
  expect(screen.getByText('Enregistrée')).toBeTruthy();
  expect([stored, screen.queryByRole('dialog')]).toEqual([['Staff'], null]);
});

test.each([
  [false, []],
  [true, ['Staff']],
])('the catalogue is locked while the dialog is open; the record is local: %s', (isLocal, expected) => {
  render(<Page isLocal={isLocal} />, { wrapper: AroundScreen });
  type('Staff');
  // The lock comes only once the form is open and filled, so the press must be judged by the lock
  // of that moment. `act` lets React finish its updates first.
  act(() => ConfigAuthorityService.setCatalogLocked(true));
  press('Sauvegarder');
  expect(stored).toEqual(expected);
  expect(screen.queryAllByText(/^Action désactivée/)).toHaveLength(isLocal ? 0 : 1);
});

test('a deletion closes the form; one that is taken back or refused leaves it as it was', () => {
  const error = expectConsole('Erreur lors de la suppression');
  render(<Page />, { wrapper: AroundScreen });
  type('Staff');
  press('Supprimer la remise');
  fireEvent.click(findButton('Annuler'));
  expect(screen.queryByText('Supprimer ?')).toBeNull();
  expect([stored, screen.getByLabelText<HTMLInputElement>('Nom').value]).toEqual([[], 'Staff']);
  type('broken');
  press('Supprimer la remise');
  press('Supprimer');
  expect(screen.getByText('Pas supprimée')).toBeTruthy();
  expect(error).toHaveLength(1);
  // The question goes even when the deletion fails, so the next attempt has to ask again.
  expect(screen.queryByText('Supprimer ?')).toBeNull();
  expect(screen.getByLabelText<HTMLInputElement>('Nom').value).toBe('broken');
  type('Staff');
  press('Supprimer la remise');
  press('Supprimer');
  expect([stored, screen.queryByRole('dialog')]).toEqual([['deleted'], null]);
  expect(screen.getByText('Supprimée')).toBeTruthy();
});
