import { Children, isValidElement, type ReactNode } from 'react';
import { type ColorValue, View } from 'react-native';

type Props = { color: ColorValue; width: number; children?: ReactNode };

/** Rows one under the other, with a line between two neighbours. */
export function SeparatedRows({ color, width, children }: Props) {
  return Children.toArray(children).map((row, place) => (
    <View
      key={(isValidElement(row) && row.key) || place}
      style={place > 0 && { borderTopWidth: width, borderColor: color }}
    >
      {row}
    </View>
  ));
}
