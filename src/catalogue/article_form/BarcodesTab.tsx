/*
 * Lists the barcodes in the article's form and lets the user add or remove them. Typed and scanned
 * codes take the same path through add, which trims them, refuses one already in the list, and
 * asks first when another article holds it. Only append puts a code into the form. Nothing is
 * stored from here: the list reaches the store when the dialog is saved.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { platform } from '../../platform/platform';
import { Button } from '../../ui/Button';
import { ConfirmationDialog } from '../../ui/ConfirmationDialog';
import { IconButton } from '../../ui/IconButton';
import { LoadingIndicator } from '../../ui/LoadingIndicator';
import { Text } from '../../ui/Text';
import { TextField } from '../../ui/TextField';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useToast } from '../../ui/toasts/useToast';
import { BarcodeService } from '../BarcodeService';
import type { TabProps } from './ArticleModal';

/** The barcodes of the article: typed, or scanned while this is open. */
export function BarcodesTab({ form, change, articleId }: TabProps & { articleId: string | null }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { showWarning } = useToast();
  const [entry, setEntry] = useState('');
  // Only switches the display between the entry field and the waiting notice. The listener below
  // takes codes in either case.
  const [isScanning, setIsScanning] = useState(false);
  /** Another article has this one. */
  const [taken, setTaken] = useState<{ readonly code: string; readonly libelle: string } | null>(null);
  const { codesBarre } = form;

  // Also empties the entry field. After a warning, or while the question is open, the typed text
  // therefore stays there to be corrected.
  function append(code: string): void {
    change({ codesBarre: [...codesBarre, code] });
    setEntry('');
  }

  function add(typed: string): void {
    const code = typed.trim();
    if (!code) return;
    // Compared after trimming, so " 4711 " counts as the same code as "4711".
    if (codesBarre.includes(code)) {
      showWarning(t('ticket.components.articleModal.barcodeAlreadyOnArticle'));
      return;
    }
    const holder = BarcodeService.findArticleByBarcode(code);
    // For a new article articleId is null, so any holder brings up the question. A code that was
    // removed in this form but is still stored on this same article comes back without one.
    if (holder && holder.id !== articleId) setTaken({ code, libelle: holder.libelle });
    else append(code);
  }

  // An effect event sees the latest render. The listener is registered just once, and with a plain
  // function it would go on adding to the list of codes from the first render.
  const scan = useEffectEvent((code: string) => {
    setIsScanning(false);
    add(code);
  });
  // Registered for as long as this tab is drawn. What onCode returns is handed to React as the
  // effect's cleanup.
  useEffect(() => platform.keys.onCode((code) => scan(code)), []);

  return (
    <>
      {codesBarre.length === 0 ? (
        <Text color={colors.textSecondary}>{t('ticket.components.articleModal.barcodeNone')}</Text>
      ) : null}
      {[...new Set(codesBarre)].map((code) => (
        <View key={code} style={[styles.row, { backgroundColor: colors.surfaceVariant }]}>
          <Text style={styles.code}>{code}</Text>
          <IconButton
            icon="close"
            label={`${t('common.delete')} ${code}`}
            onPress={() => change({ codesBarre: codesBarre.filter((other) => other !== code) })}
          />
        </View>
      ))}
      {isScanning ? (
        <View style={styles.entry}>
          <LoadingIndicator />
          <Text style={styles.field}>{t('ticket.components.articleModal.barcodeScanWaiting')}</Text>
          <Button variant="surface" title={t('common.cancel')} onPress={() => setIsScanning(false)} />
        </View>
      ) : (
        <View style={styles.entry}>
          <TextField
            aria-label={t('ticket.components.articleModal.tabBarcodes')}
            placeholder={t('ticket.components.articleModal.barcodeInputPlaceholder')}
            inputMode="numeric"
            value={entry}
            onChangeText={setEntry}
            onSubmitEditing={() => add(entry)}
            style={styles.field}
          />
          <Button
            variant="surface"
            title={t('ticket.components.articleModal.barcodeAdd')}
            onPress={() => add(entry)}
          />
          <Button
            variant="surface"
            icon="barcode-outline"
            title={t('ticket.components.articleModal.barcodeScan')}
            onPress={() => setIsScanning(true)}
          />
        </View>
      )}
      {taken ? (
        <ConfirmationDialog
          visible
          icon="barcode-outline"
          title={t('ticket.components.articleModal.barcodeOnOtherArticle', taken)}
          message={t('ticket.components.articleModal.barcodeOnOtherArticleConfirm', taken)}
          onConfirm={() => append(taken.code)}
          onClose={() => setTaken(null)}
        />
      ) : null}
    </>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 48,
    paddingLeft: spacing.snug,
    borderRadius: corners.control,
  },
  code: { flex: 1, fontFamily: 'monospace' },
  entry: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.sm },
  field: { flexGrow: 1, flexBasis: 200 },
});
