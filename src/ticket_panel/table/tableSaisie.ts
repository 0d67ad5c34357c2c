/** The table that was typed on a keypad, as text: "012" is table 12. Null when it is none. */
export function tableSaisie(texte: string): string | null {
  const number = Number.parseInt(texte, 10);
  return number > 0 ? String(number) : null;
}
