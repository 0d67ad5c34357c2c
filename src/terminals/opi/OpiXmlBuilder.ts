import { extractMessages, frameMessage } from './frames';
import { parseXml } from './parseXml';
import {
  extractCardCircuits,
  extractCardServiceResponse,
  extractDeviceRequest,
  extractReconciliationDetails,
  extractServiceResponse,
  textLinesToPlainText,
} from './readMessages';
import {
  buildCardServiceRequest,
  buildDeviceResponse,
  buildServiceRequest,
  nextRequestId,
  resetRequestIdCounter,
} from './writeMessages';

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
  textLinesToPlainText,
  frameMessage,
  extractMessages,
};
