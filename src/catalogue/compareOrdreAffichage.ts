type Placed = {
  readonly ordre?: number | null;
  readonly libelle?: string | null;
  readonly id?: string | null;
};

const { compare } = new Intl.Collator('fr');

/** The order of the buttons of one level: as they were placed, else by name. */
export function compareOrdreAffichage(a?: Placed | null, b?: Placed | null): number {
  return (
    (a?.ordre ?? 0) - (b?.ordre ?? 0) ||
    compare(a?.libelle ?? '', b?.libelle ?? '') ||
    compare(a?.id ?? '', b?.id ?? '')
  );
}
