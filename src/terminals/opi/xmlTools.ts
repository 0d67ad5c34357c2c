import type { XMLBuilder, XMLParser } from 'fast-xml-parser';

let tools: { readonly parser: XMLParser; readonly builder: XMLBuilder } | null = null;

/** Fetches what reads and writes XML: only a register with a Nexi terminal has use for it. */
export async function loadXmlTools(): Promise<void> {
  if (tools) return;
  const { XMLBuilder, XMLParser } = await import('fast-xml-parser');
  tools = {
    parser: new XMLParser({
      ignoreAttributes: false,
      attributesGroupName: '@',
      attributeNamePrefix: '',
      parseTagValue: false,
      parseAttributeValue: false,
      removeNSPrefix: true,
      // Without it "&#233;" would stay as it is.
      htmlEntities: true,
      alwaysCreateTextNode: true,
      isArray: (_name, _path, _isLeaf, isAttribute) => !isAttribute,
    }),
    builder: new XMLBuilder({
      ignoreAttributes: false,
      attributeNamePrefix: '@',
      suppressBooleanAttributes: false,
      suppressEmptyNode: false,
    }),
  };
}

export function xmlTools() {
  if (!tools) throw new Error('The XML tools are fetched before the terminal is spoken to');
  return tools;
}
