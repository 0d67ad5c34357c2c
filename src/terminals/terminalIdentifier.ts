const SEQUENCE = /TS[:=](\d+)/i;

const trimmed = (value: unknown) => String(value ?? '').trim();

/** What a card receipt keeps of its transaction: the terminal's reference, and its sequence number as in "98765|TS:0123". */
export const terminalIdentifier = {
  of(reference: string | null | undefined, transSeq: number | string | null | undefined): string | null {
    const known = trimmed(reference);
    const sequence = trimmed(transSeq);
    if (!sequence || SEQUENCE.test(known)) return known || null;
    return known ? `${known}|TS:${sequence}` : `TS:${sequence}`;
  },

  /** The digits as they were written. */
  sequenceIn(text: string | null | undefined): string | null {
    return SEQUENCE.exec(text ?? '')?.[1] ?? null;
  },
};
