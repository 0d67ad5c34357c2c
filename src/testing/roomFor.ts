import { platform } from '../platform/platform';

/** How large the database file may become, in pages of 4096 bytes: past it the disk is full. */
export const roomFor = (pages: number) =>
  platform.database.write({
    first: true,
    statements: [`PRAGMA max_page_count = ${pages}`],
    runs: [[0]],
    last: true,
  });
