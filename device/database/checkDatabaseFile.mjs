import Database from 'better-sqlite3';

// The register has the file open already; a connection of its own keeps it from waiting.
const database = new Database(process.argv[2], { readonly: true });

function isWhole() {
  try {
    return database.pragma('quick_check(1)', { simple: true }) === 'ok';
  } catch (error) {
    if (error.code.startsWith('SQLITE_CORRUPT')) return false;
    throw error;
  }
}

const answer = isWhole();
// First, so that the register is alone with its file again when it hears the answer.
database.close();
process.stdout.write(String(answer));
