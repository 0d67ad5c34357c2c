/*
 * Turns the theme's colours into one style sheet for a dialog: overlay, panel, header, actions and
 * swatches. Fragments shared by the bars and buttons are spread into the named styles, which then
 * add what differs. The swatch styles are layers: `colorOptionSelected` has to come after
 * `colorOption` and `colorOptionWhite` in a style list, since the later border wins.
 */
import { StyleSheet } from 'react-native';
import type { ThemeColors } from '../theme/colors';

/** The look of panels, buttons and colour swatches for dialogs that draw their own. */
export function getStandardModalStyles(colors: ThemeColors) {
  // The colour of the border shows only where a style adds a width: below the header, above the
  // actions. `as const` keeps 'row' a literal type; as a plain string it wouldn't fit the style
  // types.
  const bar = {
    flexDirection: 'row',
    borderColor: colors.border,
    backgroundColor: colors.surfaceVariant,
  } as const;
  // With `flex: 1`, buttons side by side share the row's width equally, whatever their texts.
  const button = { flex: 1, alignItems: 'center', borderRadius: 8, paddingVertical: 14 } as const;
  const buttonText = { fontSize: 16, fontWeight: '600' } as const;
  return StyleSheet.create({
    modalOverlay: {
      ...StyleSheet.absoluteFillObject,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: 'rgba(0, 0, 0, 0.8)',
    },
    modal: {
      width: '90%',
      maxWidth: 600,
      maxHeight: '90%',
      borderRadius: 16,
      overflow: 'hidden',
      backgroundColor: colors.surface,
    },
    modalHeader: {
      ...bar,
      alignItems: 'center',
      justifyContent: 'space-between',
      padding: 16,
      borderBottomWidth: 1,
    },
    modalTitle: { flex: 1, fontSize: 18, fontWeight: '600', color: colors.text },
    modalClose: { padding: 8 },
    modalCloseText: { fontSize: 18, fontWeight: '600', color: colors.text },
    modalContent: {},
    modalActions: { ...bar, gap: 12, padding: 16, borderTopWidth: 1 },
    cancelButton: { ...button, borderWidth: 1, borderColor: colors.border },
    cancelButtonText: { ...buttonText, color: colors.text },
    confirmButton: { ...button, backgroundColor: colors.primary },
    confirmButtonText: { ...buttonText, color: colors.onPrimary },
    deleteButton: { ...button, backgroundColor: colors.error },
    deleteButtonText: { ...buttonText, color: colors.onPrimary },
    colorGrid: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
    colorOption: { width: 50, height: 40, borderRadius: 8, borderWidth: 2, borderColor: 'transparent' },
    colorOptionWhite: { borderColor: colors.border },
    // The inner ring keeps the choice visible on a swatch of the primary colour itself.
    colorOptionSelected: {
      borderWidth: 3,
      borderColor: colors.primary,
      boxShadow: `inset 0 0 0 2px ${colors.surface}`,
    },
  });
}
