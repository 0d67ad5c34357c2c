/*
 * Works the settings and the sales screen of a register through its pages, as the person who sets
 * it up would. The functions find fields and buttons by their French labels and share small
 * helpers for tabs, lists and dialogs. What is made in one is chosen by name in the next: a
 * printer comes before its station, a station before its families, and these before their
 * articles.
 */
import type { Page } from 'playwright-core';
import { tap } from '../operator/tap';

/**
 * Playwright otherwise matches part of a name, and 'Caisse' could find several tabs.
 */
export const openTab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true }).click();

/** Opens a page of the settings by the names on the way. */
export async function openSettings(page: Page, ...way: string[]): Promise<void> {
  await openTab(page, 'Paramètres');
  await tap(page, ...way);
}

/**
 * The option's name may match in part, so the first is taken where several contain the text.
 */
async function choose(page: Page, label: string, option: string): Promise<void> {
  await page.getByRole('combobox', { name: label }).click();
  await page.getByRole('option', { name: option }).first().click();
}

/**
 * Waits until the dialog is gone. Otherwise the next step could still find it, and a search for
 * one dialog fails when there are two.
 */
async function confirm(page: Page, answer: string): Promise<void> {
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('button', { name: answer, exact: true }).click();
  await dialog.waitFor({ state: 'detached' });
}

export async function addOperator(page: Page, name: string, group: string, pin: string): Promise<void> {
  await openSettings(page, 'Utilisateurs');
  await page.getByText('Voir et gérer tous les utilisateurs').click();
  await tap(page, 'Ajouter');
  await page.getByLabel('Nom *').fill(name);
  await page.getByLabel(/^PIN/).fill(pin);
  await choose(page, 'Groupe', group);
  await tap(page.getByRole('dialog'), 'Créer');
  // The text picks the message of success, as the form may still be open as a dialog too.
  await tap(page.getByRole('dialog').filter({ hasText: 'Utilisateur créé avec succès' }), 'OK');
}

/** A printer on the network, or on the register's own serial port when it has no address. */
export async function addPrinter(page: Page, name: string, address?: string): Promise<void> {
  await openSettings(page, 'Périphériques', 'Configuration des Imprimantes', 'Ajouter');
  await page.getByLabel('Libellé *').fill(name);
  if (address) await page.getByLabel('Adresse IP *').fill(address);
  else {
    await choose(page, 'Type de connexion', 'Port COM');
    // The register in `serve.ts` maps this port name, and no other, to the device file of its
    // printer.
    await choose(page, 'Port COM *', '/dev/ttyS0');
  }
  await confirm(page, 'Sauvegarder');
}

/** Where dishes are made, and on what printer it reads them. */
export async function addStation(page: Page, name: string, printer: string): Promise<void> {
  await openSettings(page, 'Périphériques', 'Configuration des Imprimantes');
  await openTab(page, 'Centres de Production');
  await tap(page, 'Ajouter');
  await page.getByLabel('Libellé *').fill(name);
  await choose(page, 'Imprimante *', printer);
  await confirm(page, 'Sauvegarder');
}

type Famille = { readonly name: string; readonly tva: string; readonly station: string };

export async function addFamilles(page: Page, familles: readonly Famille[]): Promise<void> {
  await openSettings(page, 'Produits', 'Familles');
  for (const { name, tva, station } of familles) {
    await tap(page, 'Ajouter');
    await page.getByLabel('Libellé *').fill(name);
    await choose(page, 'Profil de taxe', tva);
    await page.getByRole('checkbox', { name: station }).click();
    await confirm(page, 'Sauvegarder');
  }
}

type Article = { readonly name: string; readonly famille: string; readonly price: string };

/** A screen with articles, made right where they will be sold. */
export async function addScreen(page: Page, name: string, articles: readonly Article[]): Promise<void> {
  await openTab(page, 'Caisse');
  await tap(page, 'Ajouter un écran');
  await page.getByLabel("Nom de l'écran").fill(name);
  await confirm(page, 'Créer');
  for (const article of articles) {
    await tap(page, 'Ajouter', 'Créer un article');
    // The article's name goes into the first text field of the dialog, which is found by its place
    // and not by a label.
    await page.getByRole('dialog').getByRole('textbox').first().fill(article.name);
    await choose(page, 'Famille', article.famille);
    await page.getByRole('textbox', { name: 'Prix' }).fill(article.price);
    await confirm(page, 'Créer');
  }
  await tap(page, 'Terminer');
}

/** Pairs the register with the back office, whose catalogue replaces its own. */
export async function pair(page: Page, code: string): Promise<void> {
  await openSettings(page, 'Système', 'Associer (pairing)');
  // The prefix isn't typed: 'QL-1234' is filled in as '1234'.
  await page.getByRole('dialog').getByRole('textbox').fill(code.replace('QL-', ''));
  const adopt = page.getByRole('button', { name: 'Adopter le catalogue du back-office' });
  const end = page.getByRole('button', { name: 'Retour à la caisse' });
  // `isVisible` answers at once without waiting, so one of the two buttons must be there before it
  // is asked.
  await adopt.or(end).waitFor();
  // A register that is still empty isn't asked.
  if (await adopt.isVisible()) await adopt.click();
  await end.click();
  await tap(page.getByRole('dialog', { name: 'Associé' }), 'OK');
}

/** Writes a backup, on the volume of this name if one is given. */
export async function backUp(page: Page, volume?: string): Promise<void> {
  // The volume is saved in the settings first, so that the backup made below goes there.
  if (volume) {
    await openSettings(page, 'Système', 'Configuration des sauvegardes');
    await page.getByRole('radio', { name: volume }).click();
    await tap(page.getByRole('dialog'), 'Enregistrer la configuration', 'Fermer');
  }
  await openSettings(page, 'Système', 'Sauvegarde locale manuelle');
  // A caller may remove the data folder or read the backup next, so this returns only after the
  // register has reported success.
  await page.getByText('Sauvegarde créée avec succès').waitFor();
}
