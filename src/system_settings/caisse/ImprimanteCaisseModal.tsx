/*
 * Lists the printers as radio cards and stores the choice as soon as one is pressed, without a
 * separate confirmation. The card marked as chosen is the printer really in use, which need not be
 * the one last pressed here. After storing, the dialog closes and a toast names the outcome.
 */
import { StyleSheet, View } from 'react-native';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { ImprimanteService } from '../../printing/ImprimanteService';
import { Dialog } from '../../ui/Dialog';
import { RadioCard } from '../../ui/RadioCard';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useToast } from '../../ui/toasts/useToast';
import { useChange } from '../../ui/useChange';
import { caisseReads } from './caisseReads';

/** Chooses the printer of the register's receipts among all that are set up. */
export function ImprimanteCaisseModal({ onClose }: { onClose: () => void }) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { showSuccess, showInfo } = useToast();
  const { change } = useChange();
  const imprimantes = useRemembered(caisseReads.imprimantes);
  const current = useRemembered(caisseReads.imprimanteCaisse);

  // A failure shows the given message and leaves the dialog open, because closing is part of
  // onDone.
  function choose(id: string, printer: string): void {
    void change(() => ImprimanteService.storeImprimanteCaisse(id), {
      failure: t('settings.caisse.errors.saveFailed'),
      log: "Erreur lors de la définition de l'imprimante de caisse:",
      // Asks again which printer is used, as the choice just stored may not prevail. If "a" was
      // pressed but "b" is in use, an information toast names "b". If it is "a", or none is
      // returned, the pressed printer is reported as set.
      onDone: () => {
        onClose();
        const used = ImprimanteService.getImprimanteCaisse();
        if (!used || used.id === id) showSuccess(t('settings.caisse.success.printerDefined', { printer }));
        else showInfo(t('settings.caisse.printerFromBackOffice', { printer: used.libelle }));
      },
    });
  }

  // With no printer set up, a sentence takes the place of an empty radio group.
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
          {imprimantes.map(({ id, libelle, connection }) => (
            <RadioCard
              key={id}
              label={libelle}
              detail={connection}
              isChosen={id === current?.id}
              name={libelle}
              onPress={() => choose(id, libelle)}
            />
          ))}
        </View>
      )}
    </Dialog>
  );
}

const styles = StyleSheet.create({
  printers: { gap: spacing.sm },
});
