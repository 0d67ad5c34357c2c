/// <reference types="vite/client" />
import initSqlJs from 'sql.js';

const underNode = typeof process !== 'undefined' && Boolean(process.versions?.node);

/** SQLite compiled for the page; loaded once. */
export async function loadSqlite() {
  if (underNode) return initSqlJs({ useOldExtensionFunctions: false });
  const { default: program } = await import('sql.js/dist/sql-wasm-browser.wasm?url');
  return initSqlJs({ useOldExtensionFunctions: false, locateFile: () => program });
}
