/*
 * Builds the XML of a request that isn't about a card payment, such as Login or Reconciliation,
 * and gives back its id along with it.
 */
import { nextRequestId } from './requestIds';
import { writeXml } from './writeXml';

type ServiceRequest = {
  readonly workstationId?: string;
  readonly requestType: string;
  readonly shiftNumber?: string;
  readonly clerkId?: string;
  readonly mode?: string;
  readonly dateOfShift?: string;
  readonly languageCode?: string;
  readonly requestId?: string;
};

export function buildServiceRequest(request: ServiceRequest): { xml: string; requestId: string } {
  const { requestType, shiftNumber, clerkId } = request;
  const requestId = request.requestId || nextRequestId();
  const root = {
    '@WorkstationID': request.workstationId || 'POS1',
    '@RequestID': requestId,
    '@RequestType': requestType,
  };
  // Shift and clerk are left out when undefined, but an empty string becomes '0' or '1';
  // buildCardServiceRequest fills in both cases. Login and Logoff go without a printer status.
  const xml = writeXml('ServiceRequest', root, {
    POSdata: {
      '@LanguageCode': request.languageCode || 'fr',
      POSTimeStamp: new Date().toISOString(),
      ShiftNumber: shiftNumber === '' ? '0' : shiftNumber,
      ClerkID: clerkId === '' ? '1' : clerkId,
      Mode: request.mode || undefined,
      PrinterStatus: requestType === 'Login' || requestType === 'Logoff' ? undefined : 'Available',
      DateOfShift: request.dateOfShift || undefined,
    },
  });
  return { xml, requestId };
}
