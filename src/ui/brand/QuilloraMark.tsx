import { memo } from 'react';

type Props = { size?: number; color?: string };

/** The product's mark: a ring and a quill that make a Q. */
export const QuilloraMark = memo(function QuilloraMark({ size = 28, color = '#FFFFFF' }: Props) {
  return (
    <svg width={size} height={size} viewBox="0 0 512 512" fill={color} aria-hidden="true">
      <path d="M318.5 438.2A208 208 0 1 1 438.2 318.5L367.2 291.3A132 132 0 1 0 291.3 367.2Z" />
      <path d="M488 488C396 468 290 396 248 248C396 290 468 396 488 488Z" />
    </svg>
  );
});
