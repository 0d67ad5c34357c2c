import type { OpiReconciliationDetails } from '../opi/readMessages';

type Details = Pick<OpiReconciliationDetails, 'shiftNumber' | 'status'> & {
  readonly circuits?: readonly Pick<
    OpiReconciliationDetails['circuits'][number],
    'cardCircuit' | 'numberOfPayments' | 'totalAmount' | 'currency'
  >[];
};

/** What a Nexi terminal took by each kind of card; null when it tells nothing of that. */
export function formatNexiReconciliation(details: Details | null | undefined): string | null {
  if (!details?.circuits?.length) return null;
  const { shiftNumber, status, circuits } = details;
  return [
    ...(shiftNumber ? [`Shift : ${shiftNumber}`] : []),
    ...(status ? [`Statut : ${status}`] : []),
    '',
    ...circuits.map(({ cardCircuit, numberOfPayments, totalAmount, currency }) =>
      `${cardCircuit} : ${numberOfPayments} x  ${totalAmount.toFixed(2)} ${currency}`.trimEnd(),
    ),
  ].join('\n');
}
