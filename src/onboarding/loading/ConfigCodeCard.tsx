/*
 * Takes a code of eight letters and digits, loads the configuration it stands for and reports what
 * was loaded. Typing passes through change, which keeps the stored signs well formed; submit then
 * formats them and hands start the work, the wording of failures and perhaps a question. After the
 * import the families are read back from the store, because the message also names those without a
 * tax profile.
 */
import { useState } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import { errorText } from '../../data/errorText';
import { hasArticlesOrSales } from '../../data/hasArticlesOrSales';
import { RealmService } from '../../data/RealmService';
import { useTranslation } from '../../i18n/useTranslation';
import { messageOf } from '../../platform/messageOf';
import { CodeField } from '../../ui/CodeField';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { ConfigurationService } from '../import/ConfigurationService';
import { formatConfigCode } from './formatConfigCode';
import { LoadCard } from './LoadCard';
import type { Loads } from './useLoads';

const LENGTH = 8;

/** The first word found in a failure says what it means. */
const REASONS = [
  ['404', 'loadConfig.dialogs.loadErrorNotFound'],
  ['Network', 'loadConfig.dialogs.loadErrorNetwork'],
  ['JSON', 'loadConfig.dialogs.loadErrorInvalidJson'],
] as const;

/** Fills the register with what was prepared in the configurator. */
export function ConfigCodeCard({ loads }: { loads: Loads }) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const [signs, setSigns] = useState('');
  const { running, start } = loads;
  const isComplete = signs.length === LENGTH;

  // Drops everything but letters and digits before cutting to length, so a pasted "ab-12 cd34"
  // becomes "AB12CD34" and separators take up no places.
  function change(text: string): void {
    const typed = text
      .replace(/[^a-z0-9]/gi, '')
      .toUpperCase()
      .slice(0, LENGTH);
    setSigns(typed);
    // isComplete still holds the state before this change, so the keyboard closes when the eighth
    // sign arrives, not on later edits of a full code.
    if (typed.length === LENGTH && !isComplete) Keyboard.dismiss();
  }

  async function load(code: string, deletesSales: boolean, signal: AbortSignal) {
    const options = { deletesSales, signal };
    const file = await ConfigurationService.loadAndSaveConfiguration(code, options);
    const { articles, familles, boutonsEcran } = file;
    // Screens are counted by the distinct ids on their buttons: five buttons on two screens give
    // 2. A screen without buttons would not be counted.
    const message = t('loadConfig.dialogs.loadedMessage', {
      code,
      articles: articles?.length ?? 0,
      familles: familles?.length ?? 0,
      ecrans: new Set(boutonsEcran.map(({ idEcranMenuKiosk }) => idEcranMenuKiosk)).size,
      boutons: boutonsEcran.length,
    });
    // Adds up the barcodes of all articles: one with three and one with none give 3.
    const count = (articles ?? []).reduce((sum, { codesBarre }) => sum + (codesBarre?.length ?? 0), 0);
    // Asks the store rather than the file, since the import also adds families that only articles
    // name, and a profile name in the file may have matched nothing.
    const withoutVat = RealmService.getReadable()
      .all('Famille')
      .toArray()
      .filter(({ profilTaxe }) => !profilTaxe)
      .map(({ libelle }) => libelle);
    return {
      title: t('loadConfig.dialogs.loadedTitle'),
      message: [
        message,
        count > 0 ? t('loadConfig.dialogs.loadedBarcodes', { count }) : '',
        // They sell at 0 %.
        withoutVat.length > 0
          ? t('loadConfig.dialogs.loadedWithoutVat', { familles: withoutVat.join(', ') })
          : '',
      ].join(''),
    };
  }

  function explain(error: unknown): string {
    // The order of REASONS decides, not the order of words in the message: one with both "404" and
    // "JSON" is told as not found. Without a match the general text is used.
    const reason = REASONS.find(([word]) => messageOf(error).includes(word))?.[1];
    return errorText(error, t(reason ?? 'loadConfig.dialogs.loadError'));
  }

  function submit(): void {
    Keyboard.dismiss();
    const code = formatConfigCode(signs);
    // Read once for two uses, so that leave to delete sales is given exactly when a question is
    // passed along.
    const replaces = hasArticlesOrSales();
    const question = {
      title: t('loadConfig.config.title'),
      name: code,
      confirm: t('loadConfig.config.submit'),
    };
    start(
      {
        source: 'config',
        // The formatted code and the answer about existing data are fixed at the moment of
        // submitting; only the signal comes from the caller.
        run: (signal) => load(code, replaces, signal),
        explain,
        log: 'Erreur lors du chargement:',
      },
      replaces ? question : null,
    );
  }

  // The button needs a complete code and no load running, whichever card started it.
  return (
    <LoadCard
      icon="cloud-download-outline"
      title={t('loadConfig.config.title')}
      description={t('loadConfig.config.description')}
      submit={t('loadConfig.config.submit')}
      onSubmit={submit}
      disabled={!isComplete || running !== null}
      isRunning={running === 'config'}
    >
      <View style={styles.code}>
        <Text variant="bodySmall" style={styles.centred}>
          {t('loadConfig.config.codeLabel')}
        </Text>
        <CodeField
          label={t('loadConfig.config.codeLabel')}
          value={signs}
          onChange={change}
          disabled={running !== null}
        />
        <Text variant="hint" color={colors.textSecondary} style={styles.centred}>
          {t('loadConfig.config.codeHint')}
        </Text>
      </View>
    </LoadCard>
  );
}

const styles = StyleSheet.create({ code: { gap: spacing.sm }, centred: { textAlign: 'center' } });
