export type Row = { readonly top: number; readonly height: number };

/**
 * Where a row that is dragged by `by` would be dropped, and by how much each of the others gives way. It takes a
 * neighbour's place as soon as it covers more than half of it.
 */
export function placeWhileDragged(
  rows: readonly Row[],
  from: number,
  by: number,
): { readonly to: number; readonly shifts: readonly number[] } {
  const dragged = rows[from]!;
  const [top, bottom] = [dragged.top + by, dragged.top + dragged.height + by];
  const next = rows[from + 1] ?? dragged;
  const before = rows[from - 1];
  // The room that the row leaves: itself and the gap to a neighbour.
  const room = before ? dragged.top + dragged.height - before.top - before.height : next.top - dragged.top;
  let to = from;
  const shifts = rows.map((row, place) => {
    const middle = row.top + row.height / 2;
    if (place > from && bottom > middle) {
      to += 1;
      return -room;
    }
    if (place < from && top < middle) {
      to -= 1;
      return room;
    }
    return 0;
  });
  return { to, shifts };
}
