/** How a payment is named once this order holds what one of these names stood for: like a part of its bill. */
export function carriedName(payment: string, names: readonly string[], orderId: string): string {
  const [whole = ''] = payment.split('/');
  return whole !== orderId && names.includes(whole) ? `${orderId}/${payment}` : payment;
}
