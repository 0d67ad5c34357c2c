import { attributeOf, childOf, type XmlElement } from './xmlElement';

/** A terminal's answer to what has to do with itself. Texts are empty where it says nothing. */
export type OpiServiceResponse = NonNullable<ReturnType<typeof extractServiceResponse>>;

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
