/** Tips stand out from what pays the bill. */
export const TIP_COLOR = '#E91E63';
