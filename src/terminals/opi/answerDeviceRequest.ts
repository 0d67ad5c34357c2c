/*
 * Turns one message from the terminal into events for the register and into the XML of the reply.
 * Each valid request is emitted whole first; an Output for a display or a printer then goes out a
 * second time as plain text with its lines. The reply is built once the listeners have been
 * called, and their outcome doesn't enter into it.
 */
import { TpeLogService } from '../TpeLogService';
import type { OpiEvents } from './OpiEvents';
import { parseXml } from './parseXml';
import { extractDeviceRequest, textLinesToPlainText } from './readMessages';
import { buildDeviceResponse } from './writeMessages';

/** Grants whatever the terminal asks for: those who listen show and print it. Null when it asked for nothing. */
export function answerDeviceRequest(
  xml: string,
  workstationId: string | undefined,
  events: OpiEvents,
): string | null {
  const document = parseXml(xml);
  const request = extractDeviceRequest(document);
  if (!request) {
    TpeLogService.warn('NexiOPI:channel1', document ? 'Pas un DeviceRequest' : 'DeviceRequest XML invalide');
    return null;
  }
  const { requestType, requestId, output, input } = request;
  const outDeviceTarget = output?.outDeviceTarget;
  const inDeviceTarget = input?.inDeviceTarget;
  // An empty target counts as none here, and the question mark is only for the journal.
  const target = outDeviceTarget || inDeviceTarget || '?';
  TpeLogService.info('NexiOPI:deviceReq', `${requestType} (${target})`);
  events.emit('deviceRequest', request);
  if (requestType === 'Output' && output) {
    const { textLines, requestSignature, requestIdentification, ticketType } = output;
    const text = textLinesToPlainText(textLines);
    if (outDeviceTarget === 'CashierDisplay' || outDeviceTarget === 'CustomerDisplay') {
      events.emit('terminalStatusChanged', { displayContent: text, textLines });
    } else if (outDeviceTarget === 'Printer' || outDeviceTarget === 'CustomerReceipt') {
      const more = { textLines, requestSignature, requestIdentification, ticketType };
      events.emit('receiptReceived', { type: outDeviceTarget, text, ...more });
    }
  }
  // Both targets are handed over as they are: buildDeviceResponse uses the one that fits the
  // request type. No result is given, so it reports Success.
  return buildDeviceResponse({ workstationId, requestId, requestType, outDeviceTarget, inDeviceTarget });
}
