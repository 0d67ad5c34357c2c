/** A cash session that nobody could see or close any more must be closed before the drawer is no longer counted. */
export function peutChangerModeTiroir(mode: string, sessionOuverte: boolean): boolean {
  return !(mode === 'desactive' && sessionOuverte);
}
