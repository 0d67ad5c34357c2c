import { AnswerLostError } from '../platform/AnswerLostError';
import { platform } from '../platform/platform';

/** The next write to the database file reaches it or not, and its answer is lost either way. */
export function loseNextAnswer({ stored }: { readonly stored: boolean }): void {
  const { database } = platform;
  const { write } = database;
  database.write = (piece) => {
    database.write = write;
    if (stored) write(piece);
    throw new AnswerLostError('The connection was reset');
  };
}
