import { xmlTools } from './xmlTools';

/** The document, whose one child is the root element; null when the text isn't XML. */
export function parseXml(xml: string): XmlElement | null {
  const { parser } = xmlTools();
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

export const contentOf = (element: XmlElement | null | undefined) => element?.['#text']?.trim() ?? '';
