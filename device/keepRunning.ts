/**
 * A fault in one connection, to a printer or a terminal, must not end the sales of the day. Nor must the end of whoever
 * reads what the register prints: to say that there would fail again, for ever, and nothing else would have its turn.
 */
export function keepRunning(): void {
  for (const output of [process.stdout, process.stderr]) output.on('error', () => {});
  process.on('uncaughtException', (error) => console.error(error));
}
