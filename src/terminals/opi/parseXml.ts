import { XMLParser } from 'fast-xml-parser';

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

/** An element as it was read: its text, its attributes if it has any, and its children by name. */
export type XmlElement = {
  readonly '#text'?: string;
  readonly '@'?: Readonly<Record<string, string>>;
  readonly [child: string]: readonly XmlElement[] | string | Readonly<Record<string, string>> | undefined;
};

export const childrenOf = (parent: XmlElement | null | undefined, name: string) =>
  (parent?.[name] ?? []) as readonly XmlElement[];

/** The one child of this name, null without one. Several say nothing that could be told apart: an empty element. */
export function childOf(parent: XmlElement | null | undefined, name: string): XmlElement | null {
  const [child, another] = childrenOf(parent, name);
  return another ? {} : (child ?? null);
}

export const attributeOf = (element: XmlElement | null | undefined, name: string, otherwise = '') =>
  element?.['@']?.[name] || otherwise;

export const textOf = (element: XmlElement | null | undefined) => element?.['#text']?.trim() ?? '';
