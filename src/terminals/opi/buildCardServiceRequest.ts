/*
 * Builds the XML of a card request and gives back its id along with it. Values left out or empty
 * get defaults or are omitted, and writeXml puts the rest into elements and attributes.
 */
import { getDeviseActive } from '../../data/money/getDeviseActive';
import { nextRequestId } from './requestIds';
import { writeXml } from './writeXml';

type CardServiceRequest = {
  readonly workstationId?: string;
  readonly requestType: string;
  /** In the currency, not in cents. */
  readonly amount?: number;
  readonly currency?: string;
  readonly clerkId?: string;
  readonly shiftNumber?: string;
  readonly languageCode?: string;
  readonly requestTransactionInformation?: boolean;
  readonly requestToken?: boolean;
  readonly approvalCode?: string;
  readonly referenceNumber?: string;
  readonly requestId?: string;
};

export function buildCardServiceRequest(request: CardServiceRequest): { xml: string; requestId: string } {
  // Only a request that brings no id, or an empty one, draws from the count that service requests
  // use too.
  const requestId = request.requestId || nextRequestId();
  const root = {
    '@WorkstationID': request.workstationId || 'POS1',
    '@RequestID': requestId,
    '@RequestType': request.requestType,
  };
  // Entries that are undefined write nothing, so a flag that is false is left out rather than sent
  // as "false". An amount of 0 is still sent, as 0.00, because only undefined omits it; 12.5
  // becomes 12.50.
  const xml = writeXml('CardServiceRequest', root, {
    '@ReferenceNumber': request.referenceNumber || undefined,
    POSdata: {
      '@LanguageCode': request.languageCode || 'fr',
      '@RequestTransactionInformation': request.requestTransactionInformation ? 'true' : undefined,
      '@RequestToken': request.requestToken ? 'true' : undefined,
      '@ApprovalCode': request.approvalCode || undefined,
      POSTimeStamp: new Date().toISOString(),
      ShiftNumber: request.shiftNumber || '0',
      ClerkID: request.clerkId || '1',
      PrinterStatus: 'Available',
      'E-JournalStatus': 'Available',
      JournalPrinterStatus: 'Available',
    },
    TotalAmount:
      request.amount === undefined
        ? undefined
        : { '@Currency': request.currency || getDeviseActive().code, '#text': request.amount.toFixed(2) },
  });
  return { xml, requestId };
}
