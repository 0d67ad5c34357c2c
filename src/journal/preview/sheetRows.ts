const STYLES = ['large', 'small', 'normal', 'bold', 'center'] as const;

export type SheetRow = { readonly text: string; readonly style: (typeof STYLES)[number] };

/**
 * The lines of a receipt, those that look alike in one piece: a long receipt is drawn much faster so. A line that holds
 * a mark such as "<bold>" is shown so, and without that mark.
 */
export function sheetRows(content: string): SheetRow[] {
  const rows: SheetRow[] = [];
  for (const line of content.split('\n')) {
    const style = STYLES.find((name) => line.includes(`<${name}>`)) ?? 'normal';
    // An empty line at the end of a piece would have no height.
    const text = line.replaceAll(`<${style}>`, '').replaceAll(`</${style}>`, '') || ' ';
    const last = rows.at(-1);
    if (last?.style === style) rows[rows.length - 1] = { text: `${last.text}\n${text}`, style };
    else rows.push({ text, style });
  }
  return rows;
}
