/*
 * Lets the user choose the theme and the accent colour of the second screen. Both values are read
 * from the settings and written one by one through `save`, without a form in between. The accent
 * can be picked from a palette or typed; typed text stays in local state and is stored only when
 * the field loses focus.
 */
import { useState } from 'react';
import { saveRealmConfig } from '../../data/saveRealmConfig';
import { useSetting } from '../../data/settings/useSetting';
import { useTranslation } from '../../i18n/useTranslation';
import { ColorPicker } from '../../ui/colors/ColorPicker';
import { Select } from '../../ui/Select';
import { TextField } from '../../ui/TextField';
import { TitledCard } from '../../ui/TitledCard';
import { useChange } from '../../ui/useChange';
import { BandeauVerrouBo } from './BandeauVerrouBo';

/**
 * The palette on offer. The first entry is also what gets stored when a typed colour is malformed,
 * so changing the order changes that fallback.
 */
const ACCENTS = [
  '#1968F1',
  '#6366F1',
  '#8B5CF6',
  '#EC4899',
  '#EF4444',
  '#F97316',
  '#F59E0B',
  '#22C55E',
  '#14B8A6',
  '#64748B',
] as const;

/** What the second screen looks like. */
export function AppearanceCard({ isLocked }: { isLocked: boolean }) {
  const { t } = useTranslation();
  const { change } = useChange();
  // Any stored value other than 'dark' counts as light, so the list always has a valid choice
  // selected.
  const theme = useSetting('afficheur_theme') === 'dark' ? 'dark' : 'light';
  // May be stored in small letters, since typed text is kept as written. The picker therefore gets
  // it in capitals: '#22c55e' becomes '#22C55E' and matches its palette entry.
  const accent = useSetting('afficheur_accent_color');
  /** Null while nobody types. */
  const [typed, setTyped] = useState<string | null>(null);

  // A failed write is reported through `change`, with one message for both settings.
  const save = (cle: 'afficheur_theme' | 'afficheur_accent_color', valeur: string) =>
    change(() => saveRealmConfig(cle, valeur), {
      failure: t('settings.afficheurSettings.toast.saveFailed'),
      log: "Erreur lors de la sauvegarde de l'apparence:",
    });

  // Runs when the text field loses focus. Leaving the field without typing keeps `typed` null and
  // writes nothing.
  function take(): void {
    if (typed !== null) {
      // Needs a hash and exactly six hex digits, in either case: '#22c55e' is stored as typed,
      // while '#abc' or an emptied field stores '#1968F1'.
      void save('afficheur_accent_color', /^#[\da-f]{6}$/i.test(typed) ? typed : ACCENTS[0]);
      // Back to null, so that the field follows the stored accent again, also when it is changed
      // through the palette.
      setTyped(null);
    }
  }

  const label = t('settings.afficheurSettings.afficheurDisplay.accentColorLabel');
  return (
    <TitledCard title={t('settings.afficheurSettings.afficheurDisplay.themeLabel')}>
      {isLocked ? <BandeauVerrouBo /> : null}
      <Select
        aria-label={t('settings.afficheurSettings.afficheurDisplay.themeLabel')}
        options={[
          { value: 'light', label: t('settings.afficheurSettings.afficheurDisplay.themeLight') },
          { value: 'dark', label: t('settings.afficheurSettings.afficheurDisplay.themeDark') },
        ]}
        value={theme}
        disabled={isLocked}
        onChange={(chosen) => void save('afficheur_theme', chosen)}
      />
      <ColorPicker
        label={label}
        colors={ACCENTS}
        value={accent.toUpperCase()}
        disabled={isLocked}
        onChange={(color) => void save('afficheur_accent_color', color)}
      />
      <TextField
        aria-label={label}
        placeholder={t('settings.afficheurSettings.afficheurDisplay.accentColorPlaceholder')}
        hint={t('settings.afficheurSettings.afficheurDisplay.accentColorHint')}
        maxLength={7}
        autoCapitalize="none"
        spellCheck={false}
        disabled={isLocked}
        value={typed ?? accent}
        onChangeText={setTyped}
        onBlur={take}
      />
    </TitledCard>
  );
}
