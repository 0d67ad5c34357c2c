/**
 * Draws five letters as SVG paths in one colour, at the width asked for.
 */
type Props = { width?: number; color?: string };

const CANVAS = { width: 555.59, height: 105.83 };
const LETTERS = [
  'M0 0H102V20H20V43H102V105.83H0V85.83H82V63H0Z',
  'M126 0H146V85.83H214V0H234V105.83H126Z',
  'M258 105.83V0H282L346 73V0H366V105.83H342L278 32.8V105.83Z',
  'M390 105.83V0H414L450.5 50L487 0H511V105.83H491V31L450.5 85L410 31V105.83Z',
  'M535.59 0H555.59V105.83H535.59Z',
];

export function SunmiWordmark({ width = 40, color = '#FFFFFF' }: Props) {
  // The height follows from the proportions of the canvas: a width of 40 gives 40 × 105.83 /
  // 555.59 = 7.6, rounded to 8.
  return (
    <svg
      width={width}
      height={Math.round((width * CANVAS.height) / CANVAS.width)}
      viewBox={`0 0 ${CANVAS.width} ${CANVAS.height}`}
      fill={color}
      fillRule="evenodd"
      aria-hidden="true"
    >
      {LETTERS.map((letter) => (
        <path key={letter} d={letter} />
      ))}
    </svg>
  );
}
