import { buildCardServiceRequest } from './buildCardServiceRequest';
import { buildDeviceResponse } from './buildDeviceResponse';
import { buildServiceRequest } from './buildServiceRequest';
import { extractCardCircuits } from './extractCardCircuits';
import { extractCardServiceResponse } from './extractCardServiceResponse';
import { extractDeviceRequest } from './extractDeviceRequest';
import { extractReconciliationDetails } from './extractReconciliationDetails';
import { extractServiceResponse } from './extractServiceResponse';
import { extractMessages, frameMessage } from './frames';
import { parseXml } from './parseXml';
import { nextRequestId, resetRequestIdCounter } from './requestIds';
import { extractTextLines, textLinesToPlainText } from './textLines';

/** Writes and reads the messages between the register and a Nexi terminal. */
export const OpiXmlBuilder = {
  nextRequestId,
  resetRequestIdCounter,
  buildCardServiceRequest,
  buildServiceRequest,
  buildDeviceResponse,
  parseXml,
  extractCardServiceResponse,
  extractServiceResponse,
  extractReconciliationDetails,
  extractCardCircuits,
  extractDeviceRequest,
  _extractTextLines: extractTextLines,
  textLinesToPlainText,
  frameMessage,
  extractMessages,
};
