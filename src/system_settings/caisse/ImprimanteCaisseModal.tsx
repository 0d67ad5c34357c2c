import { StyleSheet, View } from 'react-native';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { ImprimanteService } from '../../printing/ImprimanteService';
import { Dialog } from '../../ui/Dialog';
import { Icon } from '../../ui/Icon';
import { LabelWithHint } from '../../ui/LabelWithHint';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import { corners } from '../../ui/theme/corners';
import { selectedLook } from '../../ui/theme/selectedLook';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useToast } from '../../ui/toasts/useToast';
import { useChange } from '../../ui/useChange';
import { caisseReads } from './caisseReads';

/** Chooses the printer of the register's receipts among all that are set up. */
export function ImprimanteCaisseModal({ onClose }: { onClose: () => void }) {
  const theme = useTheme();
  const { colors } = theme;
  const { t } = useTranslation();
  const { showSuccess } = useToast();
  const { change } = useChange();
  const imprimantes = useRemembered(caisseReads.imprimantes);
  const current = useRemembered(caisseReads.imprimanteCaisse);
  const { ink, ...selectedBox } = selectedLook(theme);

  function choose(id: string, printer: string): void {
    const store = () => {
      if (!ImprimanteService.setImprimanteCaisse(id)) throw new Error('The printers are as they were');
    };
    void change(store, {
      failure: t('settings.caisse.errors.saveFailed'),
      log: "Erreur lors de la définition de l'imprimante de caisse:",
      onDone: () => {
        onClose();
        showSuccess(t('settings.caisse.success.printerDefined', { printer }));
      },
    });
  }

  return (
    <Dialog
      visible
      title={t('settings.caisse.selectPrinter')}
      share={0.92}
      closeLabel={t('settings.close')}
      onClose={onClose}
    >
      {imprimantes.length === 0 ? (
        <Text color={colors.textSecondary}>{t('settings.caisse.noPrinterConfigured')}</Text>
      ) : (
        <View role="radiogroup" style={styles.printers}>
          {imprimantes.map(({ id, libelle, connection }) => {
            const isSelected = id === current?.id;
            return (
              <Touchable
                key={id}
                role="radio"
                aria-checked={isSelected}
                aria-label={libelle}
                onPress={() => choose(id, libelle)}
                style={[
                  styles.printer,
                  isSelected ? selectedBox : { backgroundColor: colors.surface, borderColor: colors.border },
                ]}
              >
                <LabelWithHint label={libelle} hint={connection} style={styles.texts} />
                {isSelected ? <Icon name="checkmark-circle" size={22} color={ink} /> : null}
              </Touchable>
            );
          })}
        </View>
      )}
    </Dialog>
  );
}

const styles = StyleSheet.create({
  printers: { gap: spacing.sm },
  printer: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.snug,
    minHeight: 60,
    padding: spacing.snug,
    borderRadius: corners.card,
    borderWidth: 1,
  },
  texts: { flex: 1, minWidth: 0 },
});
