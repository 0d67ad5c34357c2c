/*
 * Builds the reply to a request from the terminal, repeating its id and type so that the two
 * belong together. Results that aren't given count as Success.
 */
import { writeXml } from './writeXml';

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
  /**
   * Left out, the Input element is written without an InputValue.
   */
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
  // At most one of the two parts is written, chosen by the request type: an Output with both
  // targets set answers for the output alone. For another type, or without the fitting target,
  // only the root's attributes carry the answer.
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
