import { AnswerLostError } from '../platform/AnswerLostError';
import { platform } from '../platform/platform';

/** The next write to the database file, or its exchange, happens or not, and its answer is lost either way. */
export function loseNextAnswer({ stored }: { readonly stored: boolean }): void {
  const { database } = platform;
  const { write, copy } = database;
  const lose = (change: () => void) => {
    Object.assign(database, { write, copy });
    if (stored) change();
    throw new AnswerLostError('The connection was reset');
  };
  database.write = (piece) => lose(() => write(piece));
  database.copy = () => {
    const made = copy();
    return { ...made, replace: () => lose(() => made.replace()) };
  };
}
