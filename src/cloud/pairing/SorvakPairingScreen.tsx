/*
 * First tries to find an existing pairing for this machine, and shows the code panel only if that
 * yields nothing. With beginsWithCode the try is skipped and the panel is there from the start.
 * Success by either way ends in onPaired, and leaving the screen is up to the parent. The
 * isChecking state decides which of the two the card shows.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { Card } from '../../ui/Card';
import { Chip } from '../../ui/Chip';
import { Icon } from '../../ui/Icon';
import { LoadingIndicator } from '../../ui/LoadingIndicator';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useKeyboardHeight } from '../../ui/window/useKeyboardHeight';
import { SorvakCloudService } from '../SorvakCloudService';
import { SorvakCloudPairingPanel } from './SorvakCloudPairingPanel';

type Props = {
  /** The register is paired with the back office. */
  onPaired: () => void;
  onBack: () => void;
  /** Somebody has just unpaired it: it mustn't pair itself again. */
  beginsWithCode?: boolean;
};

/** Pairs the device with the back office: by the machine that it is, if that is known there, else by a code. */
export function SorvakPairingScreen({ onPaired, onBack, beginsWithCode = false }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const keyboard = useKeyboardHeight();
  // Starts as true when a check will run, so the code field doesn't appear before its result. With
  // beginsWithCode it must start as false, because the effect returns early and nothing would end
  // the loading state.
  const [isChecking, setIsChecking] = useState(!beginsWithCode);
  // Lets the effect call the latest onPaired without depending on it. As a dependency, a callback
  // created anew by each parent render would start the recovery again.
  const paired = useEffectEvent(() => onPaired());

  useEffect(() => {
    if (beginsWithCode) return;
    let isShown = true;
    void SorvakCloudService.tryAutoRecoverPairing().then((isPaired) => {
      if (!isShown) return;
      // After a success isChecking stays true: the indicator remains until the parent moves on,
      // and no code is asked for in between.
      if (isPaired) paired();
      else setIsChecking(false);
    });
    return () => {
      // This only ignores the late result, so that a screen already left doesn't report a pairing.
      // The recovery request itself is not cancelled and may still store one.
      isShown = false;
    };
  }, [beginsWithCode]);

  // The keyboard's height is added to the bottom padding so the code field and button can be
  // scrolled above it. Handled taps persist, so the button reacts to the first press while the
  // keyboard is open.
  return (
    <ScrollView
      style={{ flex: 1, backgroundColor: colors.background }}
      contentContainerStyle={[styles.page, { paddingBottom: spacing.lg + keyboard }]}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode="on-drag"
    >
      <View style={styles.column}>
        <View style={styles.back}>
          <Button variant="ghost" icon="chevron-back" title={t('sorvakPairing.back')} onPress={onBack} />
        </View>
        <View style={styles.banner}>
          <Chip icon="link-outline" label={t('sorvakPairing.badge')} />
          <Text variant="h3" role="heading" style={styles.centred}>
            {t('sorvakPairing.title')}
          </Text>
          <Text color={colors.textSecondary} style={styles.centred}>
            {t('sorvakPairing.description')}
          </Text>
        </View>
        <Card style={styles.card}>
          {isChecking ? (
            <LoadingIndicator label={t('sorvakPairing.autoCheck')} />
          ) : (
            <SorvakCloudPairingPanel onPaired={() => onPaired()} />
          )}
        </Card>
        <View style={[styles.notice, { borderColor: colors.borderLight }]}>
          <Icon name="shield-checkmark-outline" size={20} color={colors.textSecondary} />
          <Text variant="hint" color={colors.textSecondary} style={styles.noticeText}>
            {t('sorvakPairing.privacyNotice')}
          </Text>
        </View>
      </View>
    </ScrollView>
  );
}

/**
 * flexGrow lets a short page fill the height and be centred, while a longer one still scrolls. The
 * card's minimum height softens the jump when the panel replaces the loading indicator.
 */
const styles = StyleSheet.create({
  page: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', padding: spacing.md },
  column: { width: '100%', maxWidth: 560, gap: spacing.lg },
  back: { alignItems: 'flex-start' },
  banner: { alignItems: 'center', gap: spacing.sm },
  centred: { textAlign: 'center' },
  card: { minHeight: 240, justifyContent: 'center' },
  notice: { flexDirection: 'row', gap: spacing.snug, paddingTop: spacing.md, borderTopWidth: 1 },
  noticeText: { flex: 1 },
});
