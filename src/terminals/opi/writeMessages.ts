/*
 * Builds the XML that the register sends to the terminal: card requests, service requests and
 * answers to the terminal's device requests. Each builder fills in defaults, lays out attributes
 * and children as a nested object and hands it to `writeXml`, which adds the declaration and the
 * namespace. The two request builders return the id beside the XML, while a device response
 * repeats the id it is given. `loadXmlTools` must have finished before, since `xmlTools` throws
 * until then.
 */
import { getDeviseActive } from '../../data/money/getDeviseActive';
import { xmlTools } from './xmlTools';

/**
 * Held in memory alone, so the count starts over when the module is loaded anew.
 */
let last = 0;

/** Requests of both kinds share one count. */
export const nextRequestId = () => String(++last);

/**
 * The next id is '1' again, so ids handed out earlier can come back.
 */
export function resetRequestIdCounter(): void {
  last = 0;
}

/** The terminals know their messages by this name; nothing is fetched from it. */
const NAMESPACE = 'http://www.nrf-arts.org/IXRetail/namespace';

/**
 * Numbers and booleans don't fit this type, so the builders turn them into text first.
 */
type Content = { readonly [name: string]: string | undefined | Content };

/** Names that begin with "@" are attributes. What is undefined is left out; the rest keeps its order. */
function writeXml(root: string, attributes: Content, content: Content): string {
  return xmlTools().builder.build({
    '?xml': { '@version': '1.0', '@encoding': 'utf-8' },
    [root]: { ...attributes, '@xmlns': NAMESPACE, ...content },
  });
}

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
  // An id that is passed in is used as it is and doesn't advance the count; an empty one counts as
  // absent.
  const requestId = request.requestId || nextRequestId();
  const root = {
    '@WorkstationID': request.workstationId || 'POS1',
    '@RequestID': requestId,
    '@RequestType': request.requestType,
  };
  // The amount is compared with undefined, not tested for truth, so 0 is still sent, as '0.00',
  // and 12.5 becomes '12.50'. The active currency is looked up only when an amount comes without
  // its own.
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
  // An empty shift or clerk becomes '0' or '1', but an undefined one leaves its element out,
  // unlike in a card request, where both cases get the default. Login and Logoff carry no printer
  // status.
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

type DeviceResponse = {
  readonly workstationId?: string;
  /** Those of the request that is answered. */
  readonly requestId: string;
  readonly requestType: string;
  readonly overallResult?: string;
  readonly outDeviceTarget?: string;
  readonly outResult?: string;
  readonly inDeviceTarget?: string;
  readonly inResult?: string;
  readonly inputValue?: {
    readonly inNumber?: string;
    readonly inString?: string;
    readonly inBoolean?: string;
  };
};

export function buildDeviceResponse(response: DeviceResponse): string {
  const { requestType, outDeviceTarget, inDeviceTarget, inputValue } = response;
  const root = {
    '@WorkstationID': response.workstationId || 'POS1',
    '@RequestID': response.requestId,
    '@RequestType': requestType,
    '@OverallResult': response.overallResult || 'Success',
  };
  // At most one of Output and Input is written: the one that the request type names, and only if
  // its device target is given. Otherwise the response consists of the root's attributes alone.
  return writeXml('DeviceResponse', root, {
    Output:
      requestType === 'Output' && outDeviceTarget
        ? { '@OutDeviceTarget': outDeviceTarget, '@OutResult': response.outResult || 'Success' }
        : undefined,
    Input:
      requestType === 'Input' && inDeviceTarget
        ? {
            '@InDeviceTarget': inDeviceTarget,
            '@InResult': response.inResult || 'Success',
            InputValue: inputValue && {
              InNumber: inputValue.inNumber,
              InString: inputValue.inString,
              InBoolean: inputValue.inBoolean,
            },
          }
        : undefined,
  });
}
