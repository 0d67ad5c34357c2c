const nextFrame = () => new Promise<unknown>((drawn) => requestAnimationFrame(drawn));

/** Resolves once the screen shows what was just set: for what says why the page is about to stand still. */
export async function onceDrawn(): Promise<void> {
  await nextFrame();
  await nextFrame();
}
