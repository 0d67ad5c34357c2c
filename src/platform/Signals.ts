/** What gets the attention of somebody who doesn't look at the screen. */
export interface Signals {
  /** In milliseconds, by turns on and off. Does nothing on a machine that can't vibrate. */
  vibrate(pattern: readonly number[]): void;
  /** Makes the sound file at this address ready to be played. */
  loadSound(address: string): Promise<Sound>;
}

export interface Sound {
  /** From the start, also while it still plays. */
  play(): void;
  release(): void;
}
