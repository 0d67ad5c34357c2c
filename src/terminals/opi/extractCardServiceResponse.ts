/*
 * Flattens a CardServiceResponse into one record, so that callers needn't know in which element a
 * value stands. The type is derived from what the function returns: a field added there is in the
 * type at once, and NonNullable takes away the null that stands for a document of another kind.
 */
import { attributeOf, childOf, textOf, type XmlElement } from './xmlElement';

/** A terminal's answer to whatever has to do with a card. Texts are empty where it says nothing. */
export type OpiCardServiceResponse = NonNullable<ReturnType<typeof extractCardServiceResponse>>;

export function extractCardServiceResponse(document: XmlElement | null) {
  const root = childOf(document, 'CardServiceResponse');
  if (!root) return null;
  const terminal = childOf(root, 'Terminal');
  const tender = childOf(root, 'Tender');
  const amount = childOf(tender, 'TotalAmount');
  const authorisation = childOf(tender, 'Authorisation');
  const diagnosis = childOf(root, 'Diagnosis');
  // Kept apart from the header of the answer itself, since a repeated answer can carry both: its
  // own, and that of the request it repeats.
  const original = childOf(root, 'OriginalHeader');
  return {
    ...headerOf(root),
    terminalId: attributeOf(terminal, 'TerminalID'),
    stan: attributeOf(terminal, 'STAN'),
    languageCode: attributeOf(tender, 'LanguageCode'),
    totalAmount: textOf(amount),
    currency: attributeOf(amount, 'Currency'),
    approvalCode: attributeOf(authorisation, 'ApprovalCode'),
    cardCircuit: attributeOf(authorisation, 'CardCircuit'),
    maskedCardNumber: attributeOf(authorisation, 'MaskedCardNumber'),
    receiptCopies: attributeOf(authorisation, 'ReceiptCopies', '0'),
    timestamp: attributeOf(authorisation, 'TimeStamp'),
    trxReferenceNumber: attributeOf(authorisation, 'TrxReferenceNumber'),
    requestSignature: attributeOf(authorisation, 'RequestSignature'),
    requestIdentification: attributeOf(authorisation, 'RequestIdentification'),
    relatedRequestType: attributeOf(authorisation, 'RelatedRequestType'),
    hostDeclineReason: attributeOf(diagnosis, 'HostDeclineReason'),
    terminalDeclineReason: attributeOf(diagnosis, 'TerminalDeclineReason'),
    /** Of the request whose answer is repeated. */
    originalHeader: original && headerOf(original),
    privateData: childOf(root, 'PrivateData'),
  };
}

/**
 * Reads the four attributes from whichever element it is given. The root and OriginalHeader so get
 * the same shape, and one can be judged in place of the other.
 */
function headerOf(element: XmlElement) {
  return {
    overallResult: attributeOf(element, 'OverallResult'),
    requestType: attributeOf(element, 'RequestType'),
    requestId: attributeOf(element, 'RequestID'),
    workstationId: attributeOf(element, 'WorkstationID'),
  };
}
