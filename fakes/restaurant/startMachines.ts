import { startPaymentApps } from '../payment_apps/startPaymentApps';
import { type PinPadOptions, startPinPad } from '../pin_pad/startPinPad';
import { printedText } from '../printer/printedText';
import { startNetworkPrinter } from '../printer/startNetworkPrinter';
import { PIN_PAD, PRINTERS } from './writeMachines';

export type PrinterId = (typeof PRINTERS)[number]['id'];

type Options = {
  readonly host: string;
  /** Hears what each job leaves on the paper. */
  readonly onPaper: (printer: PrinterId, text: string) => void;
  /** Holds a card to the PIN pad, and pays at once unless told otherwise. */
  readonly guest?: PinPadOptions['guest'];
};

/**
 * Plays the restaurant's printers and its PIN pad, where `writeMachines` has told the register to find them, and the
 * payment apps, whose address the register must be started with.
 */
export async function startMachines({ host, onPaper, guest }: Options) {
  const printers = await Promise.all(
    PRINTERS.map(({ id, port }) =>
      startNetworkPrinter({ host, port, onJob: (received) => onPaper(id, printedText(received)) }),
    ),
  );
  const pinPad = await startPinPad({ host, ...PIN_PAD, guest });
  const paymentApps = await startPaymentApps();
  return {
    pinPad,
    paymentApps,
    stop: () =>
      Promise.all([...printers.map((printer) => printer.stop()), pinPad.close(), paymentApps.close()]),
  };
}
