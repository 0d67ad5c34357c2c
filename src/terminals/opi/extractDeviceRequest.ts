/*
 * Reads a DeviceRequest into a record of its header with an output part and an input part beside
 * it. Either part is built only when its element is there, so callers must check it before they
 * read its fields. Lengths, copies and timeouts stay texts as the terminal wrote them; nothing is
 * converted here.
 */
import { extractTextLines } from './textLines';
import { attributeOf, childOf, textOf, type XmlElement } from './xmlElement';

/** Something that a terminal wants shown, printed or typed. Texts are empty where it says nothing. */
export type OpiDeviceRequest = NonNullable<ReturnType<typeof extractDeviceRequest>>;

export function extractDeviceRequest(document: XmlElement | null) {
  const root = childOf(document, 'DeviceRequest');
  if (!root) return null;
  const output = childOf(root, 'Output');
  const input = childOf(root, 'Input');
  // Looked up before it is known whether there is an Input at all. Without one the input part
  // below isn't built, and what was found here goes unused.
  const command = childOf(input, 'Command');
  return {
    requestType: attributeOf(root, 'RequestType'),
    requestId: attributeOf(root, 'RequestID'),
    workstationId: attributeOf(root, 'WorkstationID'),
    sequenceId: attributeOf(root, 'SequenceID'),
    output: output && {
      outDeviceTarget: attributeOf(output, 'OutDeviceTarget'),
      receiptCopies: attributeOf(output, 'ReceiptCopies'),
      requestSignature: attributeOf(output, 'RequestSignature'),
      requestIdentification: attributeOf(output, 'RequestIdentification'),
      requestMerchantSignature: attributeOf(output, 'RequestMerchantSignature'),
      ticketType: attributeOf(output, 'TicketType'),
      textLines: extractTextLines(output),
      eJournal: childOf(output, 'E-Journal'),
    },
    input: input && {
      inDeviceTarget: attributeOf(input, 'InDeviceTarget'),
      command: textOf(command),
      minLength: attributeOf(command, 'MinLength'),
      maxLength: attributeOf(command, 'MaxLength'),
      timeOut: attributeOf(command, 'TimeOut'),
      unpredictableNumber: attributeOf(command, 'UnpredictableNumber'),
    },
  };
}
