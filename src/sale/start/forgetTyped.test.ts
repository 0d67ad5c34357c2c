/*
 * Runs the whole startCart and changes the operator to see what remains of a cart. Each case goes
 * through it twice, first with nothing but typed values, then with a dish as well.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { ticketActions } from '../../cart/ticketActions';
import { ticketStore } from '../../cart/ticketStore';
import { RealmService } from '../../data/RealmService';
import { AuthService } from '../../operators/AuthService';
import { UserService } from '../../operators/UserService';
import { addArticle } from '../../testing/addArticle';
import { forgetSale } from '../../testing/forgetSale';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { seedManager } from '../../testing/seedManager';
import { startCart } from './startCart';

let register: TestRegister;
let end: () => void;
beforeEach(async () => {
  register = await freshRegister();
  forgetSale();
  const realm = RealmService.getRealm();
  realm.write(() => {
    seedManager(realm);
    // A second operator is needed for the case in which one takes over without a log-out.
    seedManager(realm, { id: 'marc', prenom: 'Marc' });
  });
  end = startCart();
});
afterEach(async () => {
  end();
  await AuthService.logout();
  await register.close();
});

const logIn = (id: string) => AuthService.login(UserService.getUserById(id)!);
const club = { type: 'pourcentage', valeur: 10, libelle: 'Club' };

test.each([
  ['the log-out', () => AuthService.logout()],
  ['the next operator, who takes over with a badge', () => logIn('marc')],
])('what was typed for a guest ends with %s; what a kept cart has stays', async (_, leave) => {
  const type = () => {
    ticketActions.setNumericInput('5');
    ticketActions.setNote('Sans gluten');
    ticketActions.setRemiseGlobale(club);
  };
  type();
  // Typing came before anyone was logged in. A log-in with no former operator clears nothing.
  await logIn('chef');
  expect(ticketStore.getSnapshot()).toMatchObject({ numericInput: '5', note: 'Sans gluten' });
  await leave();
  expect(ticketStore.getSnapshot()).toMatchObject({ numericInput: '', note: null, remiseGlobale: null });

  // In the badge case Marc is still logged in, so this is a change of operator too; the typing has
  // to come after it.
  await logIn('chef');
  type();
  ticketActions.addItem(addArticle('plat', 21));
  await leave();
  // With a dish in the cart only the number on the keypad goes. The note and the discount belong
  // to the guest's order.
  expect(ticketStore.getSnapshot()).toMatchObject({
    ...{ numericInput: '', note: 'Sans gluten', remiseGlobale: club },
    itemCount: 1,
  });
});
