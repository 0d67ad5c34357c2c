import { View } from 'react-native';

type Props = { color: string; size: number };

/** Marks a row with the colour of its group. */
export function ColorDot({ color, size }: Props) {
  return <View style={{ width: size, height: size, borderRadius: size / 2, backgroundColor: color }} />;
}
