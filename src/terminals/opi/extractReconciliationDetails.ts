/*
 * Takes a Reconciliation element apart into the facts of the closing and a list of totals by
 * circuit. Dates stay texts, while counts and amounts become numbers, 0 where no number can be
 * read. Totals with neither attributes nor an amount are dropped.
 */
import { attributeOf, childOf, childrenOf, textOf, type XmlElement } from './xmlElement';

/** The day that a terminal closed, and what it took by each kind of card. */
export type OpiReconciliationDetails = NonNullable<ReturnType<typeof extractReconciliationDetails>>;
export type OpiCircuitTotal = OpiReconciliationDetails['circuits'][number];

export function extractReconciliationDetails(reconciliation: XmlElement | null | undefined) {
  if (!reconciliation) return null;
  const text = (name: string) => textOf(childOf(reconciliation, name));
  return {
    shiftNumber: text('ShiftNumber'),
    status: text('Status'),
    firstTransactionDate: text('FirstTransactionDate'),
    lastTransactionDate: text('LastTransactionDate'),
    circuits: childrenOf(childOf(reconciliation, 'CircuitTotals'), 'CircuitTotal')
      .filter((total) => total['@'] || total.TotalAmount)
      .map((total) => {
        // The currency is an attribute of the amount and not of the total, so both come from this
        // element.
        const amount = childOf(total, 'TotalAmount');
        return {
          cardCircuit: attributeOf(total, 'CardCircuit'),
          numberOfPayments: Number.parseInt(attributeOf(total, 'NumberOfPayments'), 10) || 0,
          acquirer: attributeOf(total, 'Acquirer'),
          currency: attributeOf(amount, 'Currency'),
          /** In the currency, not in cents. */
          totalAmount: Number.parseFloat(textOf(amount)) || 0,
        };
      }),
  };
}
