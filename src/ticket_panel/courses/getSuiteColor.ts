const COLORS = ['#5fd08a', '#e0a23b', '#b06ad6', '#2f6df6', '#d6695f', '#3bbfa0'] as const;

/** The colour that a course has wherever it shows. */
export function getSuiteColor(niveau: number): string {
  return COLORS[niveau % COLORS.length]!;
}
