import { Image, StyleSheet, View } from 'react-native';
import { fadeIn } from './motion';

type Props = { visuels: readonly string[]; step: number; reduceMotion: boolean };

/** A picture that covers all its room. The next one lies ready below it, so that it appears at once and whole. */
export function Slides({ visuels, step, reduceMotion }: Props) {
  const steps = visuels.length > 1 ? [step + 1, step - 1, step] : [step];
  return (
    <View style={styles.room}>
      {steps
        .filter((each) => each >= 0)
        .map((each) => (
          <Image
            key={each}
            source={{ uri: visuels[each % visuels.length]! }}
            resizeMode="cover"
            style={[styles.slide, each === step && !reduceMotion && fadeIn]}
          />
        ))}
    </View>
  );
}

const styles = StyleSheet.create({
  room: { flex: 1, alignSelf: 'stretch', overflow: 'hidden' },
  slide: { position: 'absolute', inset: 0, width: '100%', height: '100%' },
});
