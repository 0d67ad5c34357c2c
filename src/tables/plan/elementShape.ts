import type { ViewStyle } from 'react-native';
import type { ElementPose } from './placerElements';

/** Where and in which form something stands on the drawn plan. */
export function elementShape(
  { forme, rotation }: ElementPose['element'],
  rectangle: ElementPose['rectangle'],
): ViewStyle {
  const { x: left, y: top, largeur: width, hauteur: height } = rectangle;
  return {
    position: 'absolute',
    left,
    top,
    width,
    height,
    borderRadius: forme === 'rond' ? Math.min(width, height) / 2 : 6,
    transform: [{ rotate: `${rotation}deg` }],
  };
}
