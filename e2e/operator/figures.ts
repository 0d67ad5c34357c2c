/** The amounts on all lines of a paper that begin so. */
export function figures(paper: string, label: string): number[] {
  const lines = paper.split('\n').map((line) => line.trim());
  return lines
    .filter((line) => line.startsWith(label))
    .flatMap((line) => line.slice(label.length).match(/-?\d+\.\d\d\b/g) ?? [])
    .map(Number);
}
