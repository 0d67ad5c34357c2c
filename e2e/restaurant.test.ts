/*
 * Has a restaurant with one week of sales print its last receipt again on a fake network printer,
 * and reads the job back as text.
 */
import { expect } from 'vitest';
import { printedText } from '../fakes/printer/printedText';
import { startNetworkPrinter } from '../fakes/printer/startNetworkPrinter';
import { journey } from './journey';

journey('the sample restaurant prints the receipt of its last sale again', async (stage) => {
  const printer = await startNetworkPrinter();
  const page = await stage.openRestaurant({ host: printer.host, weeks: 1 });
  await page.getByRole('button', { name: 'Dernier ticket' }).click();
  // Without a job the empty default reaches the assertions, which then fail.
  const [job = ''] = await printer.ended(1);
  const receipt = printedText(Buffer.from(job, 'hex'));
  expect(receipt).toContain('Auberge du Debarcadere');
  expect(receipt).toMatch(/TICKET 01-\d{4}/);
  await printer.stop();
});
