/*
 * Turns the `TextLine` children of a parsed XML element into plain objects, and joins the texts of
 * such lines into one string.
 */
import { attributeOf, childrenOf, textOf, type XmlElement } from './xmlElement';

export type OpiTextLine = {
  readonly text: string;
  readonly height: string;
  readonly width: string;
  readonly alignment: string;
  readonly timeout?: string;
  readonly menuItem?: string;
  readonly region?: string;
  readonly data?: string;
};

export function extractTextLines(element: XmlElement | null | undefined): OpiTextLine[] {
  // Timeout, menu item, region and data become keys of the result only when the line has an
  // attribute group under '@'.
  return childrenOf(element, 'TextLine').map((line) => ({
    text: textOf(line),
    height: attributeOf(line, 'Height', 'Single'),
    width: attributeOf(line, 'Width', 'Single'),
    alignment: attributeOf(line, 'Alignment', 'Left'),
    ...(line['@'] && {
      timeout: attributeOf(line, 'Timeout'),
      menuItem: attributeOf(line, 'MenuItem'),
      region: attributeOf(line, 'Region'),
      data: attributeOf(line, 'Data'),
    }),
  }));
}

/**
 * Null or undefined lines give an empty string.
 */
export const textLinesToPlainText = (lines: readonly Pick<OpiTextLine, 'text'>[] | null | undefined) =>
  (lines ?? []).map(({ text }) => text ?? '').join('\n');
