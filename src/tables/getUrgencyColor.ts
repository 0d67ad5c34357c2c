/** The longer an order has been left alone, the warmer. */
export function getUrgencyColor(milliseconds: number): string {
  const minutes = Math.floor(milliseconds / 60_000);
  if (minutes <= 10) return '#34C759';
  return minutes <= 20 ? '#FF9500' : '#FF3B30';
}
