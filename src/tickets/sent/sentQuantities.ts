/** What the kitchen was told of a ticket: how much of each dish, by its production key. */
export type Sent = Readonly<Record<string, number>>;

/** Reads a ticket's `quantitesImprimees`; what can't be read counts as nothing sent. */
export function readSent(text: string | null | undefined): Sent {
  try {
    const entries = Object.entries(JSON.parse(text || '{}') as object);
    return Object.fromEntries(entries.filter(([, quantity]) => Number.isFinite(quantity)));
  } catch {
    return {};
  }
}

export function sentText(sent: Sent): string {
  return JSON.stringify(sent);
}

/** Three thirds are one dish. */
function whole(quantity: number): number {
  const nearest = Math.round(quantity);
  return Math.abs(quantity - nearest) < 1e-6 ? nearest : quantity;
}

/** With what a slip has announced, or what came with another ticket: quantities add up key by key. */
export function addSent(sent: Sent, added: Sent): Sent {
  const sum: Record<string, number> = { ...sent };
  for (const [key, quantity] of Object.entries(added)) {
    sum[key] = Math.max(0, whole((sum[key] ?? 0) + quantity));
    if (sum[key] === 0) delete sum[key];
  }
  return sum;
}

/** Without what has left the ticket; never less than nothing. */
export function takeSent(sent: Sent, taken: Sent): Sent {
  return addSent(sent, Object.fromEntries(Object.entries(taken).map(([key, quantity]) => [key, -quantity])));
}
