type Groupe = { readonly forcerPrix?: boolean | null; readonly prixForce?: number | null };
type Option = { readonly prix?: number | null };

/** What one piece of the option costs: a group can set one price for all of its options. */
export function prixOptionEffectif(
  groupe: Groupe | null | undefined,
  option: Option | null | undefined,
): number {
  return (groupe?.forcerPrix ? groupe.prixForce : null) ?? option?.prix ?? 0;
}
