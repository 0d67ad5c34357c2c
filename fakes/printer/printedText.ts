/*
 * Turns the raw bytes sent to a receipt printer into readable text: images become a marker, drawer
 * orders a note, and the other orders vanish.
 */
import { escPosCommands } from '../../src/printing/escPosCommands';

const IMAGE = '\x1dv0';
const { openDrawerPin2, openDrawerPin5, separator } = escPosCommands;
const DRAWERS = [openDrawerPin2, openDrawerPin5];
const ORDERS = Object.values(escPosCommands).filter((order) => order !== separator);

/** What a receipt printer's bytes leave on the paper, without its orders. */
export function printedText(received: Buffer): string {
  // Latin-1 gives one character per byte, so the offsets below count bytes.
  let text = received.toString('latin1');
  // Images go first, as their pixels may look like orders. After 8 bytes of header, 48 bytes a row
  // by 100 rows skip 4800 more.
  for (let at = text.indexOf(IMAGE); at >= 0; at = text.indexOf(IMAGE)) {
    const size = (place: number) => text.charCodeAt(at + place) + 256 * text.charCodeAt(at + place + 1);
    text = `${text.slice(0, at)}[image]${text.slice(at + 8 + size(4) * size(6))}`;
  }
  // Drawers come before ORDERS, which holds them too and would erase them unnoted.
  for (const order of DRAWERS) text = text.replaceAll(order, '[the drawer opens]');
  for (const order of ORDERS) text = text.replaceAll(order, '');
  return text.replace(/^\n+|\s+$/g, '');
}
