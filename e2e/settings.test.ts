/*
 * Sets up a register through its screens, changes a group's rights, adds a user to that group, and
 * switches language and theme. Then it ends the program, starts it again and logs in as that user,
 * so whatever the last checks see must have been stored.
 */
import { expect } from 'vitest';
import { journey } from './journey';
import { setUp } from './operator/setUp';

journey('a new register keeps its operators, their rights, its language and its theme', async (stage) => {
  const register = await stage.start();
  const page = await stage.browser.newPage();
  // An open dialog may repeat the name of a button behind it; the last one in the document is
  // taken.
  const press = (name: string) => page.getByRole('button', { name, exact: true }).last().click();
  const acknowledge = async (message: string) => {
    await page.getByText(message).waitFor();
    await press('OK');
  };

  await page.goto(register.address);
  await setUp(page, 'France');
  await page.getByLabel('Manager', { exact: true }).click();
  await page.getByText('Paramètres', { exact: true }).click();

  await press('Utilisateurs');
  await press('Gestion des Groupes');
  await page.getByText('Responsable', { exact: true }).click();
  // A click turns a box over, so the result depends on the rights the group had before.
  await page.getByRole('checkbox', { name: 'Modifier la configuration' }).click();
  await page.getByRole('checkbox', { name: 'Voir les rapports' }).click();
  await press('Modifier');
  await acknowledge('Groupe sauvegardé avec succès');

  await press('Retour');
  await page.getByText('Voir et gérer tous les utilisateurs').click();
  await press('Ajouter');
  // The browser's way back closes what is open, and never leaves the register.
  await page.goBack();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  // Nothing is open by now, so this second step back must leave the page where it was: the next
  // line still finds its button.
  await page.goBack();
  await press('Ajouter');
  await page.getByLabel('Nom *').fill('Durand');
  await page.getByLabel('PIN (optionnel)').fill('4711');
  await page.getByRole('combobox', { name: 'Groupe' }).click();
  await page.getByRole('option', { name: 'Responsable' }).click();
  await press('Créer');
  await acknowledge('Utilisateur créé avec succès');

  await press('Système');
  await page.getByRole('combobox', { name: 'Langue' }).click();
  await page.getByRole('option', { name: 'Deutsch' }).click();
  // From here on the labels are German.
  await page.getByText('Sprache geändert: Deutsch').waitFor();
  await page.getByRole('radio', { name: 'Heller Modus' }).click();

  // As after a power cut.
  await register.end();
  const again = await stage.start();
  await page.goto(again.address);
  await page.getByLabel('Durand', { exact: true }).click();
  await page.keyboard.type('4711');
  await page.keyboard.press('Enter');
  await page.getByText('Bons', { exact: true }).click();
  // The refusal shows two things at once: the group's rights hold for its member, and the language
  // outlived the restart.
  await page.getByText('Zugriff verweigert').waitFor();
  await page.getByText('Einstellungen', { exact: true }).click();
  await press('System');
  expect(await page.getByRole('radio', { name: 'Heller Modus' }).getAttribute('aria-checked')).toBe('true');
  // `count` doesn't wait, but the line before has already waited for this page to be drawn.
  expect(await page.getByText('Benutzer', { exact: true }).count()).toBe(0);
});
