/** The page's copy has no write-ahead log: bytes 18 and 19 say which kind of journal a database file goes with. */
export function markJournal(file: Uint8Array): void {
  file[18] = file[19] = 1;
}
