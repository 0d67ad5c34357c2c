import { XMLParser } from 'fast-xml-parser';
import type { XmlElement } from './xmlElement';

const parser = new XMLParser({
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
});

/** The document, whose one child is the root element; null when the text isn't XML. */
export function parseXml(xml: string): XmlElement | null {
  try {
    return parser.parse(xml, true);
  } catch (error) {
    console.warn('OpiXmlBuilder: Erreur parsing XML:', (error as Error).message);
    return null;
  }
}
