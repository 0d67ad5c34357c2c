import type { Page } from 'playwright-core';

/** From the system settings, where a manager is; the restored register then asks who works with it. */
export async function restoreBackup(page: Page, name: string): Promise<void> {
  const press = (button: string) => page.getByRole('button', { name: button, exact: true }).last().click();
  await page.getByText('Configuration des sauvegardes').click();
  await page.getByText('Restaurer / partager / supprimer des sauvegardes').click();
  await page.getByText(name).click();
  await press('Restaurer');
  await press('Restaurer');
  await page.getByText(/Sauvegarde du .* restaurée/).waitFor();
  await press('OK');
}
