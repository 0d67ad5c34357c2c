/** How far the fingers have come on average, and how many they are. */
export type Movement = { readonly dx: number; readonly dy: number; readonly touches: number };

/** What a movement of several fingers asks for. Straight up or down it is none: that is how lists are scrolled. */
export function multiTouchGesture({ dx, dy, touches }: Movement): 'save' | 'switchTab' | null {
  if (touches !== 2 && touches !== 4) return null;
  if (Math.abs(dy) > 2 * Math.abs(dx)) return null;
  // A hand that is put down moves a little.
  if (Math.abs(dx) < 10 && Math.abs(dy) < 50) return null;
  if (touches === 4 && dy < -10) return 'save';
  return Math.abs(dx) > (touches === 2 ? 10 : 80) ? 'switchTab' : null;
}
