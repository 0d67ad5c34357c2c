const STYLES = ['large', 'small', 'normal', 'bold', 'center'] as const;

export type SheetRow = { readonly text: string; readonly style: (typeof STYLES)[number] };

/** The lines of a receipt. One that holds a mark such as "<bold>" is shown so, and without that mark. */
export function sheetRows(content: string): SheetRow[] {
  return content.split('\n').map((line) => {
    const style = STYLES.find((name) => line.includes(`<${name}>`));
    if (!style) return { text: line, style: 'normal' };
    return { text: line.replaceAll(`<${style}>`, '').replaceAll(`</${style}>`, ''), style };
  });
}
