/*
 * Shows the shared UI pieces on one scrolling page, grouped under titles by `Section`. `Gallery`
 * draws the page and takes its colours and light or dark mode from `useTheme`, so its first button
 * recolours what it draws itself. Pieces that need a value to change, such as the search field and
 * the tabs, sit in `Fields`, which holds their state. Sample components from outside `src/ui` are
 * collected by a glob when the page is built, while `DialogSamples` and `ToastSamples` are
 * imported by hand because the glob leaves that folder out. Most buttons do nothing, but the
 * "Catalogue" row in `Settings` changes the real catalogue lock.
 */
import { type ComponentType, type ReactNode, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { ConfigAuthorityService } from '../../data/ConfigAuthorityService';
import { Button } from '../Button';
import { QUILLORA_BLUE } from '../brand/QUILLORA_BLUE';
import { QuilloraMark } from '../brand/QuilloraMark';
import { SUNMI_ORANGE } from '../brand/SUNMI_ORANGE';
import { SunmiWordmark } from '../brand/SunmiWordmark';
import { Card } from '../Card';
import { Chip } from '../Chip';
import { ColorPicker } from '../colors/ColorPicker';
import { STANDARD_COLORS } from '../colors/STANDARD_COLORS';
import { EmptyState } from '../EmptyState';
import { Icon } from '../Icon';
import { IconButton } from '../IconButton';
import { LoadingIndicator } from '../LoadingIndicator';
import { SearchField } from '../SearchField';
import { Select } from '../Select';
import { Switch } from '../Switch';
import { GroupIndexSettings } from '../settings/GroupIndexSettings';
import { SettingsList } from '../settings/SettingsList';
import { SettingsScreenHeader } from '../settings/SettingsScreenHeader';
import { Tabs } from '../Tabs';
import { Text } from '../Text';
import { TextField } from '../TextField';
import { colors as palettes } from '../theme/colors';
import { corners } from '../theme/corners';
import { DISABLED_OPACITY } from '../theme/DISABLED_OPACITY';
import { selectedLook } from '../theme/selectedLook';
import { spacing } from '../theme/spacing';
import { typography } from '../theme/typography';
import { useTheme } from '../theme/useTheme';
import { useWindow } from '../useWindow';
import { DialogSamples } from './DialogSamples';
import { ToastSamples } from './ToastSamples';

/**
 * `as const` keeps the literal names, so that each entry can be handed to `Button` as its variant
 * and not merely as some string. The same word serves as key and title on the page, so a name may
 * stand here only once.
 */
const VARIANTS = [
  'primary',
  'secondary',
  'danger',
  'success',
  'warning',
  'outline',
  'ghost',
  'surface',
] as const;
/**
 * Without `as const` the values are plain strings, which fits the string state that the `Select`
 * in `Fields` writes through `setPayment`.
 */
const PAYMENTS = [
  { value: 'cash', label: 'Espèces', icon: 'cash-outline' },
  { value: 'card', label: 'Carte bancaire', icon: 'card-outline' },
  { value: 'twint', label: 'Twint', icon: 'phone-portrait-outline' },
];
/**
 * Shared handler for samples that should look pressable without having an effect. Samples that
 * leave the handler out, such as the "Bar" chip, show the piece with no handler at all.
 */
const nothing = () => {};

/** Each subject brings samples of its own pieces: the files whose names end so. */
const subjects = import.meta.glob<Record<string, ComponentType>>(['../../**/*Samples.tsx', '!../**'], {
  eager: true,
});

/** Every shared piece in every state, to look at while working on it. */
export function Gallery() {
  // `isDarkMode` is used twice: the first button names the mode it leads to, so in dark mode it
  // shows a sun and "Light", and the colour section at the end picks the matching palette by it.
  // That section therefore lists the palette in use, not both.
  const { colors, isDarkMode, toggleTheme } = useTheme();
  // Hides the browser's global `window` inside this component. Code here that needs the global has
  // to reach it by another name, such as `globalThis`.
  const window = useWindow();
  // The glob is eager, so `subjects` already maps paths to loaded modules and can be drawn without
  // waiting. Every export of a matched module is rendered as a component, so such a file must
  // export nothing else, and its components must work without props. The export name becomes the
  // title: `FloorPlanSamples` loses its ending and then gets a space before each inner capital,
  // giving "Floor Plan". The name is also the React key, so two modules must not export the same
  // one.
  return (
    <ScrollView style={{ backgroundColor: colors.background }} contentContainerStyle={styles.page}>
      <View style={styles.row}>
        <Button
          variant="surface"
          icon={isDarkMode ? 'sunny-outline' : 'moon-outline'}
          title={isDarkMode ? 'Light' : 'Dark'}
          onPress={toggleTheme}
        />
        <Text color={colors.textSecondary}>
          {window.width} × {window.height}
          {window.isWide ? ' · wide' : ' · narrow'}
          {window.isTablet ? ' · tablet' : ' · phone'}
        </Text>
      </View>
      <Section title="Dialogs">
        <DialogSamples />
      </Section>
      {Object.values(subjects)
        .flatMap((samples) => Object.entries(samples))
        .map(([name, Samples]) => (
          <Section key={name} title={name.replace(/Samples$/, '').replace(/\B[A-Z]/g, ' $&')}>
            <Samples />
          </Section>
        ))}
      <Section title="Toasts">
        <ToastSamples />
      </Section>
      <Section title="Buttons">
        {VARIANTS.map((variant) => (
          <Button key={variant} variant={variant} title={variant} icon="add" onPress={nothing} />
        ))}
        <Button size="sm" title="Small" icon="print-outline" onPress={nothing} />
        <Button size="lg" title="Payer CHF 128.50" icon="card-outline" onPress={nothing} />
        <Button title="Disabled" disabled />
        <Button title="Loading" loading />
        <Button icon="trash-outline" variant="danger" aria-label="Delete" onPress={nothing} />
        <IconButton icon="close" label="Close" onPress={nothing} />
        <IconButton icon="close" label="Close" onPress={nothing} disabled />
      </Section>
      <Fields />
      <Section title="Text">
        <View style={styles.column}>
          {(Object.keys(typography) as (keyof typeof typography)[]).map((variant) => (
            <Text key={variant} variant={variant}>
              {variant} · Émincé de bœuf à l’aïl, 2 × CHF 1’148.90
            </Text>
          ))}
          {['1’111.10', '20’408.95', '7.50'].map((amount) => (
            <Text key={amount} style={styles.amount}>
              {amount}
            </Text>
          ))}
        </View>
      </Section>
      <Names />
      <Section title="Cards, icons, marks">
        {(['default', 'elevated', 'outlined'] as const).map((variant) => (
          <Card key={variant} variant={variant}>
            <Text>{variant}</Text>
          </Card>
        ))}
        <Icon name="cart" size={40} color={colors.text} />
        <Icon library="material" name="credit-card" size={40} color={colors.text} />
        <Icon library="FA" name="cc-visa" size={40} color={colors.text} />
        <Icon library="MaterialDesignIcons" name="cloud-lock-outline" size={40} color={colors.text} />
        <View style={[styles.badge, { backgroundColor: QUILLORA_BLUE }]}>
          <QuilloraMark />
        </View>
        <View style={[styles.badge, { backgroundColor: SUNMI_ORANGE }]}>
          <SunmiWordmark />
        </View>
      </Section>
      <Settings />
      <Section title="Empty and loading">
        <EmptyState
          icon="receipt-outline"
          title="Aucun ticket"
          message="Les tickets encaissés aujourd’hui apparaissent ici."
          action={<Button variant="outline" title="Changer de période" onPress={nothing} />}
        />
        <LoadingIndicator label="Chargement de Paramètres..." />
      </Section>
      <Section title="Colours">
        {Object.entries(palettes[isDarkMode ? 'dark' : 'light']).map(([name, color]) => (
          <View key={name} style={styles.colour}>
            <View style={[styles.swatch, { backgroundColor: color, borderColor: colors.border }]} />
            <Text variant="caption">{name}</Text>
          </View>
        ))}
      </Section>
    </ScrollView>
  );
}

/** Corners, gaps and looks by the names that screens use. */
function Names() {
  // The whole theme is kept, not only its colours, because `selectedLook` takes the theme itself.
  const theme = useTheme();
  const { colors } = theme;
  // `ink` colours the text and is passed to `Text`. The rest is view style and goes onto the box,
  // so a property that `selectedLook` gains will reach the box without a change here.
  const { ink, ...selectedBox } = selectedLook(theme);
  // An array inside another style array is allowed, as React Native flattens them and lets later
  // entries win. That is why `selectedBox` stands after `box` below: its values replace the plain
  // surface and border colours where both set them.
  const box = [styles.name, { backgroundColor: colors.surface, borderColor: colors.border }];
  return (
    <Section title="Names">
      {(Object.keys(corners) as (keyof typeof corners)[]).map((name) => (
        <View key={name} style={[box, { borderRadius: corners[name] }]}>
          <Text variant="hint">{name}</Text>
        </View>
      ))}
      <View style={[box, { borderRadius: corners.control }, selectedBox]}>
        <Text variant="hint" color={ink}>
          selected
        </Text>
      </View>
      <View style={[box, { borderRadius: corners.control, opacity: DISABLED_OPACITY }]}>
        <Text variant="hint">disabled</Text>
      </View>
      {Object.entries(spacing).map(([name, gap]) => (
        <View key={name} style={styles.gap}>
          <View style={{ width: gap, height: 32, backgroundColor: colors.primary }} />
          <Text variant="hint">
            {name} {gap}
          </Text>
        </View>
      ))}
    </Section>
  );
}

/**
 * Keeps the state of the input samples in a component of its own, so that typing or choosing here
 * draws this section again and not the whole gallery. Several text fields use `defaultValue` and
 * keep their own text; the search field, select, switches, chips, colours and tabs are driven from
 * the state below.
 */
function Fields() {
  const [search, setSearch] = useState('café');
  // Starts undefined, so the `Select` is first seen with nothing chosen.
  const [payment, setPayment] = useState<string>();
  // Drives both switches. The second gets the negated value and is disabled, so the on and off
  // looks stand side by side and swap when the first is pressed.
  const [isOn, setIsOn] = useState(true);
  const [tab, setTab] = useState('printers');
  // The explicit `string` keeps the state as wide as what `setColor` may be handed, even if the
  // list is typed with literal colours. The first entry is chosen at the start, so the picker
  // opens with a selection.
  const [color, setColor] = useState<string>(STANDARD_COLORS[0]);
  // Holds the labels of the selected chips, in the order they were chosen. It may become empty, as
  // nothing forces a last one to stay.
  const [families, setFamilies] = useState(['Boissons']);
  // Works on the latest list through the updater form, so quick presses do not overwrite each
  // other, and builds a new array because React skips a state that is the same object. From
  // `['Boissons']`, pressing "Plats" gives `['Boissons', 'Plats']`, and pressing "Boissons" then
  // leaves `['Plats']`.
  const toggle = (family: string) =>
    setFamilies((taken) =>
      taken.includes(family) ? taken.filter((other) => other !== family) : [...taken, family],
    );
  // The tab values must match the state: 'printers' is chosen at first, and 'off' shows a disabled
  // tab without an icon. The handlers of the disabled switch and the live one are the same setter.
  return (
    <Section title="Fields and choices">
      <TextField style={styles.field} label="Nom de l’article" defaultValue="Café crème" />
      <TextField
        style={styles.field}
        label="Prix"
        placeholder="0.00"
        error="Entrez un prix"
        inputMode="decimal"
      />
      <TextField style={styles.field} label="Code" defaultValue="7610" hint="8 à 13 chiffres" />
      <TextField style={styles.field} label="Verrouillé" defaultValue="Standard" disabled />
      <SearchField
        style={styles.field}
        value={search}
        onChangeText={setSearch}
        placeholder="Nom de l’article"
      />
      <Select
        style={styles.field}
        aria-label="Paiement"
        placeholder="Mode de paiement"
        options={PAYMENTS}
        value={payment}
        onChange={setPayment}
      />
      <Switch label="Reçu automatique" value={isOn} onValueChange={setIsOn} />
      <Switch label="Verrouillé" value={!isOn} onValueChange={setIsOn} disabled />
      {['Boissons', 'Plats', 'Desserts'].map((family) => (
        <Chip
          key={family}
          label={family}
          selected={families.includes(family)}
          onPress={() => toggle(family)}
        />
      ))}
      <Chip label="Bar" />
      <ColorPicker label="Couleur" colors={STANDARD_COLORS} value={color} onChange={setColor} />
      <Tabs
        style={styles.tabs}
        value={tab}
        onChange={setTab}
        tabs={[
          { value: 'printers', label: 'Imprimantes', icon: 'print-outline', selectedIcon: 'print' },
          { value: 'centres', label: 'Centres', icon: 'receipt-outline', selectedIcon: 'receipt' },
          { value: 'off', label: 'Fermé', disabled: true },
        ]}
      />
    </Section>
  );
}

function Settings() {
  const { colors } = useTheme();
  // Reads the lock when pressed, not when drawn, so each press flips whatever state the service
  // has by then. This component keeps no copy of it, so a piece that shows the lock has to follow
  // the service itself.
  const lock = () => ConfigAuthorityService.setCatalogLocked(!ConfigAuthorityService.isCatalogLocked());
  // Each frame stands in for a screen: 560 wide where there is room, never wider than the page,
  // and with its overflow hidden so that the content does not stick out of the rounded corners.
  return (
    <Section title="Settings pages">
      <View style={[styles.frame, { borderColor: colors.border }]}>
        <SettingsScreenHeader
          title="Profils de taxe"
          subtitle="Les taux selon le mode de vente"
          breadcrumb={[{ label: 'Paramètres' }, { label: 'TVA', onPress: nothing }]}
          showBackButton
          onBack={nothing}
          showCatalogLock
          primaryAction={{ label: 'Nouveau', icon: 'add', onPress: nothing }}
        />
        <View style={styles.list}>
          <SettingsList>
            <SettingsList.Row title="Café crème" subtitle="Boissons" value="CHF 4.50" onPress={nothing} />
            <SettingsList.Row title="Catalogue" icon="cloud-outline" value="Verrouiller" onPress={lock} />
            <SettingsList.Row
              title="Menu du jour"
              icon="restaurant-outline"
              badge="3"
              chips={['Cuisine', 'Bar']}
              onPress={nothing}
            />
            <SettingsList.Row title="Ancien plat" isInactive inactiveLabel="Inactif" value="CHF 18.00" />
            <SettingsList.Row title="Réservé" subtitle="Non modifiable" onPress={nothing} isDisabled />
            <SettingsList.Row
              title="Impression automatique"
              actions={<Switch label="Impression automatique" value onValueChange={nothing} />}
            />
          </SettingsList>
        </View>
      </View>
      <View style={[styles.frame, { borderColor: colors.border }]}>
        <GroupIndexSettings
          title="Périphériques"
          subtitle="Imprimantes, afficheur, terminal"
          items={[
            {
              id: 'a',
              title: 'Imprimantes',
              description: 'Tickets et centres de production',
              icon: 'print-outline',
            },
            { id: 'b', title: 'Afficheur client', icon: 'tv-outline' },
          ]}
        />
      </View>
    </Section>
  );
}

/**
 * Children become direct items of a wrapping row, 12 apart. Samples that should stand below one
 * another need a wrapper of their own, as the text section does with `styles.column`.
 */
function Section({ title, children }: { title: string; children: ReactNode }) {
  return (
    <View style={styles.section}>
      <Text variant="h4">{title}</Text>
      <View style={styles.row}>{children}</View>
    </View>
  );
}

/**
 * `amount` has a fixed width and aligns right, so the ends of amounts of different length, such as
 * 7.50 and 20’408.95, line up. `tabs` and `frame` pair their width with a `maxWidth` of 100% to
 * shrink on a narrow window.
 */
const styles = StyleSheet.create({
  page: { padding: 16, gap: 32 },
  section: { gap: 12 },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 12 },
  column: { flexShrink: 1 },
  field: { width: 280 },
  tabs: { width: 420, maxWidth: '100%' },
  amount: { fontSize: 20, textAlign: 'right', width: 120 },
  badge: { width: 52, height: 52, borderRadius: 12, alignItems: 'center', justifyContent: 'center' },
  frame: { width: 560, maxWidth: '100%', borderWidth: 1, borderRadius: 8, overflow: 'hidden' },
  list: { padding: 16 },
  name: { minWidth: 96, height: 48, alignItems: 'center', justifyContent: 'center', borderWidth: 1 },
  gap: { alignItems: 'center', gap: spacing.xs },
  colour: { alignItems: 'center', width: 88, gap: 4 },
  swatch: { width: 48, height: 32, borderRadius: 8, borderWidth: 1 },
});
