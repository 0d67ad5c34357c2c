/*
 * Makes one plain record of each CardCircuit child of a collection; the element's text is its
 * code, and is also handed over as the fallback for a missing display name.
 */
import { attributeOf, childrenOf, textOf, type XmlElement } from './xmlElement';

/** A kind of card that the terminal accepts. */
export type OpiCardCircuit = {
  readonly code: string;
  readonly displayName: string;
  readonly module: string;
};

export function extractCardCircuits(collection: XmlElement | null | undefined): OpiCardCircuit[] {
  return childrenOf(collection, 'CardCircuit').map((circuit) => {
    const code = textOf(circuit);
    return {
      code,
      displayName: attributeOf(circuit, 'DisplayName', code),
      module: attributeOf(circuit, 'Module'),
    };
  });
}
