import { logFailure } from '../data/logFailure';
import type { AfficheurClient } from '../data/records';
import { messageOf } from '../platform/messageOf';
import { wait } from '../platform/time/wait';
import { cleanText as plainText } from '../printing/cleanText';
import { SerialCommunicationService } from '../printing/SerialCommunicationService';
import { cleanText } from './cleanText';

/** What of a display's record concerns its line. */
export type SerialDisplay = Pick<
  AfficheurClient,
  'port' | 'baudRate' | 'isActif' | 'messageBienvenue' | 'messageAttente'
>;

/** One that is only being tried out says how it is connected. */
export type TestDisplay = SerialDisplay & { readonly typeConnexion?: string };

export const COLUMNS = 20;
/** A display needs this long for what it was sent before. */
const PAUSE_MS = 200;

/** Each character is one byte on the wire. */
const inBytes = (text: string) => text.replace(/[^\0-\xff]/gu, (sign) => plainText(sign) || '?');

const lineOf = (text: string) => inBytes(cleanText(text)).padEnd(COLUMNS).slice(0, COLUMNS);

function checked<D extends SerialDisplay>(display: D | null | undefined): D {
  if (!display?.isActif) throw new Error('Afficheur non configuré ou inactif');
  return display;
}

type Frame = {
  readonly display: SerialDisplay;
  readonly text: string;
  readonly settle: (isSent: boolean) => void;
  readonly fail: (error: unknown) => void;
};

const queue: Frame[] = [];
let isProcessing = false;

async function send({ display, text, settle, fail }: Frame): Promise<void> {
  try {
    await wait(PAUSE_MS);
    const { port, baudRate } = display;
    if (!(await SerialCommunicationService.sendData({ port, baudRate }, text)))
      throw new Error("Échec de l'envoi du message");
    settle(true);
  } catch (error) {
    console.error("Erreur lors de l'envoi via port direct:", error);
    // The driver of some terminals says so when the display was unplugged and is back.
    if (messageOf(error).includes('Parameter specified as non-null is null')) settle(false);
    else fail(error);
  }
}

async function processQueue(): Promise<void> {
  if (isProcessing) return;
  isProcessing = true;
  for (let frame = queue.shift(); frame; frame = queue.shift()) await send(frame);
  isProcessing = false;
}

/**
 * A serial display of two lines of 20 characters. Frames leave one after the other; none is dropped. True only says
 * that a frame was sent: whether a display hangs on the line isn't known.
 */
export const AfficheurVFDService = {
  cleanText,

  sendMessage(display: SerialDisplay | null | undefined, line1 = '', line2 = ''): Promise<boolean> {
    return logFailure("Erreur lors de l'envoi du message personnalisé:", async () =>
      AfficheurVFDService.sendViaCOM(checked(display), lineOf(line1) + lineOf(line2)),
    );
  },

  sendTestMessage(display: TestDisplay | null | undefined): Promise<boolean> {
    return logFailure("Erreur lors de l'envoi du message de test:", async () => {
      const tested = checked(display);
      const { ligne1, ligne2 } = AfficheurVFDService.generateTestContent(tested);
      if (tested.typeConnexion !== 'COM')
        throw new Error("Type de connexion non supporté pour l'afficheur VFD");
      return AfficheurVFDService.sendMessage(tested, ligne1, ligne2);
    });
  },

  generateTestContent: ({ messageBienvenue, messageAttente }: SerialDisplay) => ({
    ligne1: lineOf(messageBienvenue || 'Bienvenue !'),
    ligne2: lineOf(messageAttente || ''),
  }),

  sendViaCOM(display: SerialDisplay, text: string): Promise<boolean> {
    return new Promise((settle, fail) => {
      queue.push({ display, text, settle, fail });
      void processQueue();
    });
  },
};
