// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { ConfigurationManagerService } from '../../data/ConfigurationManagerService';
import { platform, providePlatform } from '../../platform/platform';
import { AroundScreen } from '../../testing/AroundScreen';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { BadgeDallasSettings } from './BadgeDallasSettings';

let register: TestRegister;
/**
 * Each call to the reader as prefix and switch, such as "QLB true".
 */
let armed: string[];
beforeEach(async () => {
  register = await freshRegister();
  armed = [];
  providePlatform({
    ...platform,
    badgeReader: {
      onFrame: () => {},
      // Answers false for BROKEN even when switched on, so that a failed arming can be told from a
      // reader that was switched off.
      setEnabled: async (isOn: boolean, prefix: string) => {
        armed.push(`${prefix} ${isOn}`);
        return isOn && prefix !== 'BROKEN';
      },
    } as unknown as typeof platform.badgeReader,
  });
  render(<BadgeDallasSettings />, { wrapper: AroundScreen });
});
afterEach(async () => {
  cleanup();
  await register.close();
});

const field = () => screen.getByLabelText<HTMLInputElement>('Préfixe de trame');
/**
 * The change only fills the draft; it is the blur that checks and saves it.
 */
function leaveWith(value: string): void {
  fireEvent.change(field(), { target: { value } });
  fireEvent.blur(field());
}

test('the reader follows each setting at once, and a prefix that it can’t type is refused', async () => {
  fireEvent.click(screen.getByRole('switch'));
  await screen.findByText('Réglage enregistré');
  // Raised to BAR-1, it fails on the hyphen: the draft is dropped and the field shows the stored
  // QLB again.
  leaveWith('bar-1');
  expect(screen.getByText('Lettres majuscules et chiffres uniquement')).toBeTruthy();
  expect(field().value).toBe('QLB');
  // No blur here: the hint must follow the draft before anything is saved.
  fireEvent.change(field(), { target: { value: 'bar1' } });
  expect(screen.getByText(/envoie BAR1 suivi de l'identifiant du badge, et BAR1OFF/)).toBeTruthy();
  leaveWith('bar1');
  // Neither the refused prefix nor the mere draft has reached the reader.
  await expect.poll(() => armed).toEqual(['QLB true', 'BAR1 true']);
  leaveWith('broken');
  await screen.findByText("Réglage enregistré, mais le lecteur n'a pas pu être réarmé");
  // The setting stays saved although the reader could not be armed with it.
  expect(ConfigurationManagerService.getConfiguration('dallas_badge_prefix')).toBe('BROKEN');
});
