import { readFileSync } from 'node:fs';
import { constants, setPriority } from 'node:os';
import Database from 'better-sqlite3';

// Whoever sells comes first.
setPriority(constants.priority.PRIORITY_BELOW_NORMAL);
const database = new Database(process.argv[2], { readonly: true });
// As the page has it: upper and lower case alike, accents as written.
database.function('holds_piece', (text, piece) =>
  text?.normalize('NFC').toLowerCase().includes(piece) ? 1 : 0,
);
const { sql, values } = JSON.parse(readFileSync(0, 'utf8'));
const found = database.prepare(sql).pluck().all(values);
// First, so that the register is alone with its file again when it hears the answer.
database.close();
process.stdout.write(JSON.stringify(found));
