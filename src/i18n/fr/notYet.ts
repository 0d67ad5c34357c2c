/** What stands in the place of parts that the register doesn't have yet. Each text goes away with its part. */
export const notYet = {
  'notYet.pairing': 'Cette version ne peut pas encore être associée au back-office.',
} as const;
