/** A code as it is shown and asked for: "AB12CD34" is "AB12-CD34". */
export function formatConfigCode(code: string): string {
  return code.length > 4 ? `${code.slice(0, 4)}-${code.slice(4)}` : code;
}
