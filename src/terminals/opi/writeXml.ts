import { XMLBuilder } from 'fast-xml-parser';

const builder = new XMLBuilder({
  ignoreAttributes: false,
  attributeNamePrefix: '@',
  suppressBooleanAttributes: false,
  suppressEmptyNode: false,
});

/** The terminals know their messages by this name; nothing is fetched from it. */
const NAMESPACE = 'http://www.nrf-arts.org/IXRetail/namespace';

type Content = { readonly [name: string]: string | undefined | Content };

/** Names that begin with "@" are attributes. What is undefined is left out; the rest keeps its order. */
export function writeXml(root: string, attributes: Content, content: Content): string {
  return builder.build({
    '?xml': { '@version': '1.0', '@encoding': 'utf-8' },
    [root]: { ...attributes, '@xmlns': NAMESPACE, ...content },
  });
}
