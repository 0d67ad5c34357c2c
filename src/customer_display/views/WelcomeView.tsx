/*
 * Greets the guest while nothing is being sold, in two layouts that share their texts. WelcomeView
 * fills its room and takes its colours from the look; WelcomeBand lies along the bottom of a
 * picture, in white on a dark gradient, and so needs the sizes alone. Neither keeps state: the
 * caller passes the texts ready to show.
 */
import { StyleSheet, View } from 'react-native';
import { Text } from '../../ui/Text';
import { BALANCED } from '../../ui/theme/BALANCED';
import { fonts } from '../../ui/theme/fonts';
import type { DisplaySizes } from './displaySizes';
import type { GuestLook } from './GuestLook';

type Welcome = {
  message: string;
  /**
   * Null and empty text come to the same: the truth test leaves the element out, so that no empty
   * row takes up a gap.
   */
  sub: string | null;
  /** Which register can't be found. */
  missing: string | null;
};

/** Between two guests. */
export function WelcomeView({ message, sub, missing, look }: Welcome & { look: GuestLook }) {
  const { couleurs, sizes } = look;
  // The bar under the greeting is derived from these: welcome 64 and gap 28 make it 96 wide and 6
  // high.
  const { welcome, gap, line, label } = sizes;
  return (
    <View style={[styles.view, { gap }]}>
      <Text
        style={[
          styles.centred,
          {
            fontSize: welcome,
            lineHeight: welcome * 1.2,
            fontFamily: fonts.kanit.semiBold,
            color: couleurs.texte,
          },
        ]}
      >
        {message}
      </Text>
      <View
        style={{
          width: welcome * 1.5,
          height: Math.round(gap / 5),
          borderRadius: gap,
          backgroundColor: couleurs.accent,
        }}
      />
      {sub ? (
        <Text style={[styles.centred, { fontSize: line, color: couleurs.texteSecondaire }]}>{sub}</Text>
      ) : null}
      {missing ? (
        <Text style={[styles.missing, { fontSize: label, color: couleurs.texteSecondaire }]}>{missing}</Text>
      ) : null}
    </View>
  );
}

/** The same over a picture. */
export function WelcomeBand({ message, sub, missing, sizes }: Welcome & { sizes: DisplaySizes }) {
  // The top padding is doubled because the gradient fades out up there, where white text would
  // stand on the bare picture.
  const { welcome, gap, line, label } = sizes;
  return (
    <View style={[styles.band, { padding: gap, paddingTop: gap * 2 }]}>
      <Text
        style={[
          styles.centred,
          styles.onPicture,
          { fontSize: welcome, lineHeight: welcome * 1.2, fontFamily: fonts.kanit.semiBold },
        ]}
      >
        {message}
      </Text>
      {sub ? <Text style={[styles.centred, styles.onPicture, { fontSize: line }]}>{sub}</Text> : null}
      {missing ? (
        <Text style={[styles.centred, styles.onPicture, { fontSize: label }]}>{missing}</Text>
      ) : null}
    </View>
  );
}

/** Dark where the texts stand, and nothing at its upper edge. */
const shade: object = {
  backgroundImage: 'linear-gradient(to top, rgb(6 11 20 / 85%), rgb(6 11 20 / 60%) 65%, transparent)',
};

/**
 * The missing text is placed absolutely, so that its coming and going doesn't shift the centred
 * greeting.
 */
const styles = StyleSheet.create({
  view: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  centred: { ...BALANCED, textAlign: 'center' },
  missing: { position: 'absolute', bottom: 0, textAlign: 'center' },
  band: { ...shade, position: 'absolute', left: 0, right: 0, bottom: 0 },
  onPicture: { color: '#FFFFFF' },
});
