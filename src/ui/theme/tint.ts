/** A breath of this colour over whatever lies below; the colour has six digits. */
export const tint = (color: string): string => `${color}20`;
