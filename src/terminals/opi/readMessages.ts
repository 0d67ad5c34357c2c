/*
 * Turns the parsed XML of a terminal's messages into plain records. The readers of card answers,
 * service answers and device requests each look for their own root and give null without it, so
 * the result also tells what kind of message came. A service answer hands on its reconciliation
 * and card circuits as elements, which extractReconciliationDetails and extractCardCircuits take
 * apart in a second step. The helpers of parseXml accept a missing parent, so gaps in a message
 * become empty texts or lists instead of errors.
 */
import { attributeOf, childOf, childrenOf, contentOf, type XmlElement } from './parseXml';

/** A terminal's answer to whatever has to do with a card. Texts are empty where it says nothing. */
export type OpiCardServiceResponse = NonNullable<ReturnType<typeof extractCardServiceResponse>>;

/**
 * Takes what parseXml returns, null included: a text that wasn't XML ends in null here, just like
 * a message with another root.
 */
export function extractCardServiceResponse(document: XmlElement | null) {
  const root = childOf(document, 'CardServiceResponse');
  if (!root) return null;
  const terminal = childOf(root, 'Terminal');
  const tender = childOf(root, 'Tender');
  // Tender may be missing. childOf then gives null for whatever is looked for in it, and
  // attributeOf and contentOf make empty texts of that, so the fields below need no checks.
  const amount = childOf(tender, 'TotalAmount');
  const authorisation = childOf(tender, 'Authorisation');
  const diagnosis = childOf(root, 'Diagnosis');
  // Null when the answer names no other request; judgeRepeatedAnswer then judges the answer's own
  // header. Several such elements count as an empty one, whose header has an empty requestId and
  // so matches no payment that has an id.
  const original = childOf(root, 'OriginalHeader');
  return {
    ...headerOf(root),
    terminalId: attributeOf(terminal, 'TerminalID'),
    stan: attributeOf(terminal, 'STAN'),
    languageCode: attributeOf(tender, 'LanguageCode'),
    totalAmount: contentOf(amount),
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
 * An absent attribute and an empty one both give an empty text. judgeRepeatedAnswer relies on
 * this: for the type and the workstation, empty means that the terminal didn't say, not that it
 * differs.
 */
function headerOf(element: XmlElement) {
  return {
    overallResult: attributeOf(element, 'OverallResult'),
    requestType: attributeOf(element, 'RequestType'),
    requestId: attributeOf(element, 'RequestID'),
    workstationId: attributeOf(element, 'WorkstationID'),
  };
}

/** A terminal's answer to what has to do with itself. Texts are empty where it says nothing. */
export type OpiServiceResponse = NonNullable<ReturnType<typeof extractServiceResponse>>;

/**
 * The reconciliation and the card circuits stay unread elements, null where the answer has none,
 * which their own extractors accept.
 */
export function extractServiceResponse(document: XmlElement | null) {
  const root = childOf(document, 'ServiceResponse');
  if (!root) return null;
  return {
    overallResult: attributeOf(root, 'OverallResult'),
    requestType: attributeOf(root, 'RequestType'),
    requestId: attributeOf(root, 'RequestID'),
    workstationId: attributeOf(root, 'WorkstationID'),
    terminalId: attributeOf(childOf(root, 'Terminal'), 'TerminalID'),
    reconciliation: childOf(root, 'Reconciliation'),
    cardCircuitCollection: childOf(root, 'CardCircuitCollection'),
  };
}

/** The day that a terminal closed, and what it took by each kind of card. */
export type OpiReconciliationDetails = NonNullable<ReturnType<typeof extractReconciliationDetails>>;
export type OpiCircuitTotal = OpiReconciliationDetails['circuits'][number];

/**
 * Wants the Reconciliation element itself, not the document around it.
 */
export function extractReconciliationDetails(reconciliation: XmlElement | null | undefined) {
  if (!reconciliation) return null;
  // Sees direct children only. A name that occurs twice gives an empty text, since childOf doesn't
  // choose between them.
  const text = (name: string) => contentOf(childOf(reconciliation, name));
  return {
    shiftNumber: text('ShiftNumber'),
    status: text('Status'),
    firstTransactionDate: text('FirstTransactionDate'),
    lastTransactionDate: text('LastTransactionDate'),
    circuits: childrenOf(childOf(reconciliation, 'CircuitTotals'), 'CircuitTotal')
      .filter((total) => total['@'] || total.TotalAmount)
      .map((total) => {
        // A total that passed the filter may still lack its amount: the currency is then empty,
        // and parseFloat makes NaN of the empty text, which becomes 0. A text of 1234.50 gives
        // 1234.5.
        const amount = childOf(total, 'TotalAmount');
        return {
          cardCircuit: attributeOf(total, 'CardCircuit'),
          numberOfPayments: Number.parseInt(attributeOf(total, 'NumberOfPayments'), 10) || 0,
          acquirer: attributeOf(total, 'Acquirer'),
          currency: attributeOf(amount, 'Currency'),
          /** In the currency, not in cents. */
          totalAmount: Number.parseFloat(contentOf(amount)) || 0,
        };
      }),
  };
}

/** A kind of card that the terminal accepts. */
export type OpiCardCircuit = {
  readonly code: string;
  /**
   * The code again where the terminal gives no name, so a list has something to show as long as
   * there is a code.
   */
  readonly displayName: string;
  readonly module: string;
};

/**
 * A missing collection gives an empty list, not null, so callers can't tell it from a collection
 * without circuits.
 */
export function extractCardCircuits(collection: XmlElement | null | undefined): OpiCardCircuit[] {
  return childrenOf(collection, 'CardCircuit').map((circuit) => {
    const code = contentOf(circuit);
    return {
      code,
      displayName: attributeOf(circuit, 'DisplayName', code),
      module: attributeOf(circuit, 'Module'),
    };
  });
}

/** Something that a terminal wants shown, printed or typed. Texts are empty where it says nothing. */
export type OpiDeviceRequest = NonNullable<ReturnType<typeof extractDeviceRequest>>;

export function extractDeviceRequest(document: XmlElement | null) {
  const root = childOf(document, 'DeviceRequest');
  if (!root) return null;
  const output = childOf(root, 'Output');
  const input = childOf(root, 'Input');
  // Safe to look up without an Input, as childOf accepts null; the input part below is null in
  // that case.
  const command = childOf(input, 'Command');
  // The output and input parts are null when their elements are absent, and one request may have
  // both. Lengths and the timeout remain texts, empty when not given, so whoever calculates with
  // them has to convert them first.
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
      command: contentOf(command),
      minLength: attributeOf(command, 'MinLength'),
      maxLength: attributeOf(command, 'MaxLength'),
      timeOut: attributeOf(command, 'TimeOut'),
      unpredictableNumber: attributeOf(command, 'UnpredictableNumber'),
    },
  };
}

export type OpiTextLine = {
  readonly text: string;
  readonly height: string;
  readonly width: string;
  readonly alignment: string;
  /**
   * This and the three below are missing altogether on a line without attributes, but empty texts
   * on a line that has some other attribute. Test them for being empty, not just for undefined.
   */
  readonly timeout?: string;
  readonly menuItem?: string;
  readonly region?: string;
  readonly data?: string;
};

/**
 * A line with only the text Total becomes Single in height and width and Left in alignment, with
 * no further keys, because spreading undefined adds nothing. Give it a MenuItem of 1, and timeout,
 * region and data appear too, as empty texts.
 */
export function extractTextLines(element: XmlElement | null | undefined): OpiTextLine[] {
  return childrenOf(element, 'TextLine').map((line) => ({
    text: contentOf(line),
    height: attributeOf(line, 'Height', 'Single'),
    width: attributeOf(line, 'Width', 'Single'),
    alignment: attributeOf(line, 'Alignment', 'Left'),
    ...(line['@'] && {
      timeout: attributeOf(line, 'Timeout'),
      menuItem: attributeOf(line, 'MenuItem'),
      region: attributeOf(line, 'Region'),
      data: attributeOf(line, 'Data'),
    }),
  }));
}

/**
 * Lines without text are kept, so that the spacing of a receipt survives: A, an empty line and B
 * are joined with two line breaks between A and B. No lines, or null, give an empty text.
 */
export const textLinesToPlainText = (lines: readonly Pick<OpiTextLine, 'text'>[] | null | undefined) =>
  (lines ?? []).map(({ text }) => text ?? '').join('\n');
