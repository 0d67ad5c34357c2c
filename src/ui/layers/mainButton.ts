/** The main button of a row of them is the last one. */
export function mainButton(row: unknown): HTMLElement | undefined {
  return [...((row as HTMLElement | null)?.querySelectorAll<HTMLElement>('[role=button]') ?? [])].at(-1);
}
