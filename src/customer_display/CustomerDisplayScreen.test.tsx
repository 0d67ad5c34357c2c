// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ownAddress } from '../../fakes/ownNetwork';
import { SorvakCloudService } from '../cloud/SorvakCloudService';
import { AroundScreen } from '../testing/AroundScreen';
import { expectConsole } from '../testing/expectConsole';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { CustomerDisplayScreen } from './CustomerDisplayScreen';

let register: TestRegister;

beforeEach(async () => {
  // Displays have a port of their own, and other tests may have one, too.
  register = await freshRegister({ own: { network: ownAddress() } });
  // With this token the device counts as paired, which the last test steps rely on.
  await SorvakCloudService.setJwt('a.display.token');
});
// Real timers come back first in case a press failed halfway. Unmounting then stops the receiver
// before its register is closed.
afterEach(async () => {
  vi.useRealTimers();
  cleanup();
  await register.close();
});

test('who services the display finds a hidden menu, and unpairs it only on purpose', async () => {
  // The receiver asks for its link on mount and warns when that fails.
  expectConsole('[Afficheur] Lecture de la liaison impossible');
  const onUnpaired = vi.fn();
  const { container } = render(
    <AroundScreen>
      <CustomerDisplayScreen onUnpaired={onUnpaired} />
    </AroundScreen>,
  );
  await screen.findByText("En attente d'association dans Vandrift");
  const corner = container.querySelector('[aria-hidden][tabindex="-1"]')!;
  // Timers are faked only during the press, so that findBy and waitFor run on real ones before and
  // after it.
  const press = (milliseconds: number) => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    fireEvent.mouseDown(corner, { button: 0 });
    act(() => void vi.advanceTimersByTime(milliseconds));
    fireEvent.mouseUp(corner);
    vi.useRealTimers();
  };
  // The menu needs 5000 ms: 4900 must leave it closed, and 5100 must open it.
  press(4900);
  expect(screen.queryByRole('dialog')).toBeNull();

  press(5100);
  expect(screen.getByText('Aucune caisse liée')).toBeTruthy();
  fireEvent.click(screen.getByText('Désappairer'));
  fireEvent.click(screen.getByText('Fermer'));
  // Closing the menu has to forget the first click: after reopening, "Désappairer" again only asks
  // for confirmation, and the device is still paired.
  press(5100);
  fireEvent.click(screen.getByText('Désappairer'));
  expect(await SorvakCloudService.isPaired()).toBe(true);
  fireEvent.click(screen.getByText('Confirmer le désappairage'));
  await waitFor(() => expect(onUnpaired).toHaveBeenCalledOnce());
  expect(await SorvakCloudService.isPaired()).toBe(false);
});
