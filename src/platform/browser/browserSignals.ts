import type { Signals } from '../Signals';

export const browserSignals: Signals = {
  vibrate(pattern) {
    globalThis.navigator?.vibrate?.([...pattern]);
  },

  async loadSound(address) {
    const context = new AudioContext();
    const answer = await fetch(address);
    if (!answer.ok) throw new Error(`${address}: ${answer.status}`);
    const sound = await context.decodeAudioData(await answer.arrayBuffer());
    let playing: AudioBufferSourceNode | undefined;
    return {
      play() {
        playing?.stop();
        playing = new AudioBufferSourceNode(context, { buffer: sound });
        playing.connect(context.destination);
        playing.start();
        // Browsers keep a page silent until somebody has touched it or typed; a scanner has typed by now.
        void context.resume();
      },
      release: () => void context.close(),
    };
  },
};
