import { normaliserCode } from '../../tickets/orders/normaliserCode';
import type { ElementVue } from './ElementVue';

/** The tables that an order can stand on, with the key of their code. */
export function tablesDuPlan(elements: readonly ElementVue[]) {
  return elements.flatMap((element) => {
    const { type, codeTable } = element;
    const cle = normaliserCode(codeTable);
    return type === 'table' && codeTable && cle ? [{ element, codeTable, cle }] : [];
  });
}
