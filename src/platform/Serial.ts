export type SerialLine = {
  /** A device name, such as "/dev/ttyS1". */
  readonly path: string;
  readonly baudRate: number;
};

/** The machine's serial lines: 8 data bits, 1 stop bit, no parity, no flow control. */
export interface Serial {
  /**
   * Opens the line, sends the bytes and frees the line again. Who comes to a busy line waits. Fails when the other
   * side takes 30 seconds more than the bytes need at this speed.
   */
  send(line: SerialLine, bytes: Uint8Array): Promise<void>;
  /** Whether the line can be opened at this speed. A line that is just being used isn't disturbed for that. */
  opens(line: SerialLine): Promise<boolean>;
}
