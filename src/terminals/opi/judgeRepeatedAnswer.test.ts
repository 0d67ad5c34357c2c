/*
 * Checks the verdicts of judgeRepeatedAnswer on one payment of 12.50 CHF. Each case writes an
 * answer as XML and sends it through the real parser and extractor, so the names of elements and
 * attributes are tested too. The first table has answers that name an original request, the second
 * has answers with nothing but their own header.
 */
import { beforeAll, expect, test } from 'vitest';
import { judgeRepeatedAnswer } from './judgeRepeatedAnswer';
import { parseXml } from './parseXml';
import { extractCardServiceResponse } from './readMessages';
import { loadXmlTools } from './xmlTools';

// parseXml gets its parser from xmlTools, so the loading has to come before the first case.
beforeAll(loadXmlTools);

const payment = {
  requestId: '2',
  requestType: 'CardPayment',
  workstationId: 'POS1',
  amountCents: 1250,
  currency: 'CHF',
};
/**
 * Names no workstation, which counts as the same one: only a differing text speaks against a
 * payment.
 */
const SAME = 'RequestID="2" RequestType="CardPayment" OverallResult="Success"';

test.each([
  [SAME, '12.50', 'CHF', 'X9', 'answer'],
  [`${SAME} WorkstationID="POS1"`, '', '', '', 'answer'],
  ['RequestID="2" OverallResult="Success"', '12.5', '', 'X9', 'answer'],
  ['RequestID="2" OverallResult="Failure"', '40.00', 'CHF', '', 'answer'],
  ['RequestID="1" RequestType="CardPayment" OverallResult="Success"', '12.50', 'CHF', 'X9', 'notReceived'],
  ['RequestID="2" RequestType="PaymentRefund" OverallResult="Success"', '12.50', 'CHF', 'X9', 'notReceived'],
  [`${SAME} WorkstationID="POS2"`, '12.50', 'CHF', 'X9', 'notReceived'],
  [SAME, '12.50', 'CHF', 'X1', 'notReceived'],
  [SAME, '40.00', 'CHF', 'X1', 'notReceived'],
  [SAME, '40.00', 'CHF', 'X9', 'unclear'],
  // A card that paid a part; without a reference it may be an older payment.
  [SAME, '1.00', 'CHF', 'X9', 'answer'],
  [SAME, '1.00', 'CHF', '', 'unclear'],
  [SAME, '12.50', 'EUR', 'X9', 'unclear'],
])('%s of %s %s with the reference "%s": %s', (original, amount, currency, reference, verdict) => {
  const repeated = extractCardServiceResponse(
    parseXml(
      `<CardServiceResponse OverallResult="Success"><Tender><TotalAmount Currency="${currency}">${amount}</TotalAmount><Authorisation TrxReferenceNumber="${reference}"/></Tender><OriginalHeader ${original}/></CardServiceResponse>`,
    ),
  );
  // X1 is the reference of an older transaction, so it gives notReceived even where ids and amount
  // agree.
  expect(judgeRepeatedAnswer(payment, repeated!, (known) => known === 'X1')).toBe(verdict);
});

// Here the answer's own header is judged: id 3 isn't 2, hence notReceived. DeviceUnavailable is
// looked at before the ids and gives unclear.
test.each([
  ['RequestID="3" RequestType="RepeatLastMessage" OverallResult="Success"', 'notReceived'],
  ['RequestID="3" RequestType="RepeatLastMessage" OverallResult="DeviceUnavailable"', 'unclear'],
  [SAME, 'answer'],
])('an answer that names no other, %s: %s', (header, verdict) => {
  const repeated = extractCardServiceResponse(parseXml(`<CardServiceResponse ${header}/>`));
  expect(judgeRepeatedAnswer(payment, repeated!, () => false)).toBe(verdict);
});
