const OPEN_DRAWER_PIN_2 = '\x1bp\x00\x19\xfa';

/** Bytes that a receipt printer takes as orders, one character each. */
export const escPosCommands = {
  reset: '\x1b@',
  alignLeft: '\x1ba\x00',
  alignCenter: '\x1ba\x01',
  alignRight: '\x1ba\x02',
  normal: '\x1bE\x00',
  bold: '\x1bE\x01',
  boldOff: '\x1bE\x00',
  fontSize1: '\x1d!\x00',
  /** Double height. */
  fontSize2: '\x1d!\x01',
  /** Double width. */
  fontSize3: '\x1d!\x10',
  /** Both. */
  fontSize4: '\x1d!\x11',
  doubleHeightBold: '\x1b!\x10',
  smallFont: '\x1bM\x01',
  normalFont: '\x1bM\x00',
  underlineOn: '\x1b-\x01',
  underlineOff: '\x1b-\x00',
  /** Ends every document that is cut. */
  cutPartial: '\x1dV\x00',
  cutFull: '\x1dV\x01',
  openDrawer: OPEN_DRAWER_PIN_2,
  openDrawerPin2: OPEN_DRAWER_PIN_2,
  openDrawerPin5: '\x1bp\x01\x19\xfa',
  separator: '-'.repeat(32),
};
