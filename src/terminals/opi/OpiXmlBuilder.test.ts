/*
 * Checks the exact XML that the register writes, what it reads from the terminal's messages, and
 * how messages are framed as bytes. Everything goes through OpiXmlBuilder, so the functions are
 * tested as the object hands them out. The request count is shared state and the clock goes into
 * the messages, so both are set anew before each test.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { expectConsole } from '../../testing/expectConsole';
import { OpiXmlBuilder } from './OpiXmlBuilder';
import { childOf } from './parseXml';
import { loadXmlTools } from './xmlTools';

expectConsole('OpiXmlBuilder: Erreur parsing XML');

const HEAD = '<?xml version="1.0" encoding="utf-8"?>';
const NS = 'xmlns="http://www.nrf-arts.org/IXRetail/namespace"';
const TIME = '<POSTimeStamp>2025-03-14T09:05:07.080Z</POSTimeStamp>';
const PRINTER = '<PrinterStatus>Available</PrinterStatus>';

beforeAll(loadXmlTools);
// Ids start at 1 and the timestamp equals TIME in each test. Only Date is replaced, so real timers
// keep running, and the returned function gives the real clock back after the test.
beforeEach(() => {
  OpiXmlBuilder.resetRequestIdCounter();
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2025-03-14T09:05:07.080Z') });
  return () => vi.useRealTimers();
});

const read = (content: string) => OpiXmlBuilder.parseXml(HEAD + content);

test('requests of both kinds share one count, and carry what the terminal expects of them', () => {
  const service = (requestType: string, more = {}) =>
    OpiXmlBuilder.buildServiceRequest({ requestType, ...more }).xml;
  const wrapped = (id: number, type: string, content: string) =>
    `${HEAD}<ServiceRequest WorkstationID="POS1" RequestID="${id}" RequestType="${type}" ${NS}><POSdata LanguageCode="fr">${TIME}${content}</POSdata></ServiceRequest>`;

  // Login carries neither shift, clerk nor printer status: fields left undefined write no element
  // at all.
  expect(service('Login')).toBe(wrapped(1, 'Login', ''));
  expect(service('Logoff', { mode: '3' })).toBe(wrapped(2, 'Logoff', '<Mode>3</Mode>'));
  expect(service('Reconciliation')).toBe(wrapped(3, 'Reconciliation', PRINTER));
  // The shift '0' and the clerk 'a' pass through as given, since only an empty string is replaced
  // by a default.
  expect(service('GetCardCircuits', { shiftNumber: '0', clerkId: 'a' })).toBe(
    wrapped(4, 'GetCardCircuits', `<ShiftNumber>0</ShiftNumber><ClerkID>a</ClerkID>${PRINTER}`),
  );
  const repeat = OpiXmlBuilder.buildCardServiceRequest({
    workstationId: 'BAR "2"',
    requestType: 'RepeatLastMessage',
    requestTransactionInformation: true,
    requestToken: true,
  });
  // The four service requests above took 1 to 4, so the card request gets 5 from the same count.
  expect(repeat.requestId).toBe('5');
  expect(repeat.xml).toContain(
    'WorkstationID="BAR &quot;2&quot;" RequestID="5" RequestType="RepeatLastMessage"',
  );
  expect(repeat.xml).toContain(
    '<POSdata LanguageCode="fr" RequestTransactionInformation="true" RequestToken="true">',
  );
  // No amount was given, so there must be no element for it, not even one of zero.
  expect(repeat.xml).not.toContain('TotalAmount');
});

test('a device response answers with the id it was asked with', () => {
  const response = { requestId: '77', requestType: 'Output', outDeviceTarget: 'Printer' };
  expect(OpiXmlBuilder.buildDeviceResponse(response)).toBe(
    `${HEAD}<DeviceResponse WorkstationID="POS1" RequestID="77" RequestType="Output" OverallResult="Success" ${NS}><Output OutDeviceTarget="Printer" OutResult="Success"></Output></DeviceResponse>`,
  );
  // The response repeated id 77 and drew none of its own, so the count still stands at its start.
  expect(OpiXmlBuilder.nextRequestId()).toBe('1');
});

test('a card answer is read with or without a namespace prefix, and with whatever is missing', () => {
  // Ids such as 007 and 0012 must stay text to keep their zeros, the spaces around 12.50 must go,
  // and the character reference must come out as é.
  const answer = `<CardServiceResponse xmlns="urn:x" RequestID="007" OverallResult="Success"><Terminal TerminalID="T1" STAN="0012"/>
    <Tender><TotalAmount Currency="CHF"> 12.50 </TotalAmount><Authorisation CardCircuit="Caf&#233;"/></Tender></CardServiceResponse>`;
  // Puts opi: before each capitalised tag name, opening or closing. Attributes keep their names,
  // as no < stands before them.
  const prefixed = answer.replace('xmlns=', 'xmlns:opi=').replace(/<(\/?)(?=[A-Z])/g, '<$1opi:');
  for (const xml of [answer, prefixed]) {
    expect(OpiXmlBuilder.extractCardServiceResponse(read(xml))).toMatchObject({
      requestId: '007',
      overallResult: 'Success',
      stan: '0012',
      totalAmount: '12.50',
      currency: 'CHF',
      cardCircuit: 'Café',
      approvalCode: '',
      receiptCopies: '0',
      hostDeclineReason: '',
      originalHeader: null,
    });
  }
  expect(OpiXmlBuilder.extractServiceResponse(read(answer))).toBeNull();
});

test("a closing's totals and the card brands are read, one or several, also where figures are missing", () => {
  const circuit =
    '<CircuitTotal CardCircuit=" VISA " NumberOfPayments="3"><TotalAmount Currency="CHF">40.5</TotalAmount></CircuitTotal>';
  const details = (totals: string) =>
    OpiXmlBuilder.extractReconciliationDetails(
      OpiXmlBuilder.extractServiceResponse(
        read(
          `<ServiceResponse><Reconciliation><ShiftNumber>0007</ShiftNumber>${totals}</Reconciliation></ServiceResponse>`,
        ),
      )?.reconciliation,
    );
  // Counts and amounts become numbers here, unlike in the card answer: "3" gives 3 and "40.5"
  // gives 40.5.
  const visa = { cardCircuit: 'VISA', numberOfPayments: 3, acquirer: '', currency: 'CHF', totalAmount: 40.5 };
  // What JCB must give: the count "x" isn't a number and the total is missing, so both become 0.
  const none = { ...visa, cardCircuit: 'JCB', numberOfPayments: 0, currency: '', totalAmount: 0 };
  // A single CircuitTotal must still come out as a list of one.
  expect(details(`<CircuitTotals>${circuit}</CircuitTotals>`)).toMatchObject({
    shiftNumber: '0007',
    circuits: [visa],
  });
  // Three elements give two entries, because the one without a card circuit is left out.
  expect(
    details(
      `<CircuitTotals>${circuit}<CircuitTotal/><CircuitTotal CardCircuit="JCB" NumberOfPayments="x"/></CircuitTotals>`,
    )?.circuits,
  ).toEqual([visa, none]);
  expect(details('')?.circuits).toEqual([]);

  const brands = read(
    '<C><CardCircuit DisplayName="Visa" Module="m">VISA</CardCircuit><CardCircuit>TWINT</CardCircuit></C>',
  );
  // Without a DisplayName the code itself serves as the name, as for TWINT.
  expect(OpiXmlBuilder.extractCardCircuits(childOf(brands, 'C'))).toEqual([
    { code: 'VISA', displayName: 'Visa', module: 'm' },
    { code: 'TWINT', displayName: 'TWINT', module: '' },
  ]);
});

test('a device request gives its lines as they are to be shown', () => {
  const request = (output: string) =>
    OpiXmlBuilder.extractDeviceRequest(read(`<DeviceRequest RequestType="Output">${output}</DeviceRequest>`));
  const lines = '<TextLine> TOTAL </TextLine><TextLine/><TextLine Height="Double">12.50</TextLine>';
  const { output, input } = request(`<Output OutDeviceTarget="Printer">${lines}</Output>`)!;

  // The empty line in the middle survives as a blank one, so the layout of a receipt is kept.
  expect(OpiXmlBuilder.textLinesToPlainText(output?.textLines)).toBe('TOTAL\n\n12.50');
  expect(output?.textLines[0]).toEqual({
    text: 'TOTAL',
    height: 'Single',
    width: 'Single',
    alignment: 'Left',
  });
  expect(output?.textLines[2]).toMatchObject({ height: 'Double', alignment: 'Left', menuItem: '' });
  expect(input).toBeNull();
  // Two Output elements in one request aren't merged, nor is the first one picked: the target and
  // the lines come out empty.
  const several = request(`<Output OutDeviceTarget="Printer">${lines}</Output>`.repeat(2));
  expect(several?.output).toMatchObject({ outDeviceTarget: '', textLines: [] });
});

// Nothing at all, plain text, an unclosed tag and a wrongly closed one each give null instead of
// throwing.
test.each(['', 'hello', '<a>', '<a></b>'])('"%s" is no message', (text) => {
  expect(OpiXmlBuilder.parseXml(text)).toBeNull();
});

test('frames are cut wherever the network cuts them', () => {
  // Four bytes give the length, highest byte first, and then the text follows: 4 announces the
  // four bytes of <a/>.
  const first = [0x00, 0x00, 0x00, 0x04, 0x3c, 0x61, 0x2f, 0x3e];
  const empty = [0x00, 0x00, 0x00, 0x00];
  // Announces 5 bytes but brings only 2, and breaks off in the middle of é, which takes two bytes
  // in UTF-8.
  const begun = [0x00, 0x00, 0x00, 0x05, 0x3c, 0xc3];
  const rest = [0xa9, 0x2f, 0x3e, 0x00, 0x00];

  const one = OpiXmlBuilder.extractMessages(new Uint8Array([...first, ...empty, ...begun]));
  // The frame of length 0 gives no message, and the unfinished one is kept whole, with its length.
  expect(one).toEqual({ messages: ['<a/>'], remaining: new Uint8Array(begun) });
  const two = OpiXmlBuilder.extractMessages(new Uint8Array([...one.remaining, ...rest]));
  // The bytes that were kept complete <é/>, and the two left over are half of the next length.
  expect(two).toEqual({ messages: ['<é/>'], remaining: new Uint8Array([0, 0]) });
  // The length counts bytes, not characters: <é/> has 4 characters but is announced as 5.
  expect(OpiXmlBuilder.frameMessage('<é/>')).toEqual(new Uint8Array([...begun, ...rest.slice(0, 3)]));
});
