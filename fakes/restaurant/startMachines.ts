import { setTimeout as pause } from 'node:timers/promises';
import { type Fate, startPinPad } from '../pin_pad/startPinPad';
import { printedText } from '../printer/printedText';
import { startNetworkPrinter } from '../printer/startNetworkPrinter';
import { PIN_PAD, PRINTERS } from './writeMachines';

const GUEST_MS = 2000;

/** Plays the restaurant's printers and its PIN pad, whose guests always pay, and tells what they print and take. */
export async function startMachines(host: string, tell: (text: string) => void): Promise<void> {
  for (const { libelle, port } of PRINTERS)
    await startNetworkPrinter({
      host,
      port,
      onJob(received) {
        const text = printedText(received);
        if (text) tell(`── ${libelle} ──\n${text}\n`);
      },
    });
  await startPinPad({
    host,
    ...PIN_PAD,
    async guest({ amount, currency }, signal): Promise<Fate> {
      tell(`── PIN pad ──\nA card is held to it: ${currency} ${amount}\n`);
      await pause(GUEST_MS, undefined, { signal }).catch(() => {});
      return 'paid';
    },
  });
}
