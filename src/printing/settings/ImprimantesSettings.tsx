/*
 * Lists the printers with the state of their connection, and lets the user add, edit and try them.
 * On mount it asks for the code of this device and starts a check of all printers. Trying a single
 * printer goes through test(), which marks its row while the run lasts; otherwise the state shown
 * comes from the printer's statutConnexion. The toast of a failed test page is remembered, so that
 * the next attempt or edit can take it away.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useRemembered } from '../../data/useRemembered';
import { labelled } from '../../i18n/labelled';
import { useTranslation } from '../../i18n/useTranslation';
import { SettingsListPage } from '../../ui/settings/SettingsListPage';
import { SettingsListRow } from '../../ui/settings/SettingsListRow';
import { useCatalogGuard } from '../../ui/settings/useCatalogGuard';
import { Text } from '../../ui/Text';
import { corners } from '../../ui/theme/corners';
import { useTheme } from '../../ui/theme/useTheme';
import { useToast } from '../../ui/toasts/useToast';
import { PrintRelayService } from '../PrintRelayService';
import { imprimanteLists, isRemote } from './imprimantes';
import { PrinterDialog } from './PrinterDialog';
import { PrinterTests } from './PrinterTests';
import { isBuiltIn, isIntegratedPrinter } from './printerForm';
import type { ListedImprimante } from './serializeRealmImprimante';
import type { TabPageProps } from './TabPageProps';
import { isOutOfReach, printTestPage, testAllImprimantesConnectivite, testReach } from './testPrinter';

/**
 * These hold the last part of translation keys. A type that is missing falls back where it is
 * looked up: to 'ip' for CHECKS, and to 'typeCom' for CARDS, which is why COM has no entry there.
 */
const CHECKS = { IP: 'ip', COM: 'com', BT: 'bt', USB: 'usb' } as const;
const CARDS = { IP: 'typeNetwork', BT: 'typeBluetooth', USB: 'typeUsb' } as const;
/**
 * Looks at own keys only. A plain index with a stored type such as "constructor" would find what
 * every object inherits instead of undefined, and the fallback would not apply.
 */
const keyIn = <V,>(table: Readonly<Record<string, V>>, key: string): V | undefined =>
  Object.hasOwn(table, key) ? table[key] : undefined;

/** All printers of the business, and whether this register reaches them. */
export function ImprimantesSettings({ headerWith }: TabPageProps) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const toast = useToast();
  const { guardWrite } = useCatalogGuard();
  const imprimantes = useRemembered(imprimanteLists.imprimantes);
  // Null until the lookup answers, and it stays null if the lookup fails: the empty handler below
  // ignores the error and the page goes on without a code.
  const [deviceCode, setDeviceCode] = useState<string | null>(null);
  const [edited, setEdited] = useState<ListedImprimante | 'new' | null>(null);
  const [tested, setTested] = useState<string | null>(null);
  // The id of the error toast. It is a ref because nothing drawn depends on it, so a change needs
  // no render.
  const failure = useRef<string | null>(null);
  // Starts true because the check begins on mount; finally clears it after a failure, too.
  const [isTestingAll, setIsTestingAll] = useState(true);

  useEffect(() => {
    PrintRelayService.getMyDeviceId().then(setDeviceCode, () => {});
    testAllImprimantesConnectivite()
      .catch((error) => console.error('Erreur lors du test automatique des imprimantes:', error))
      .finally(() => setIsTestingAll(false));
  }, []);

  /** Whoever tries again, or mends it, has read what was wrong. */
  function forgetFailure(): void {
    if (failure.current) toast.removeToast(failure.current);
    failure.current = null;
  }

  function edit(printer: ListedImprimante | 'new'): void {
    forgetFailure();
    setEdited(printer);
  }

  // The old error has to go before run starts, because run may raise a new one and put its id into
  // the same ref. The row counts as tested until run has settled, so whatever run awaits belongs
  // to the test.
  async function test(id: string, run: () => Promise<void>): Promise<void> {
    forgetFailure();
    setTested(id);
    await run();
    setTested(null);
  }

  // Meant to run inside test(), which has already cleared the earlier error. A printer that is out
  // of reach on this platform gets an explanation and no attempt. After a failed page the
  // connection is tested as well, while the row is still marked.
  async function printPage(printer: ListedImprimante): Promise<void> {
    if (isOutOfReach(printer)) {
      toast.showInfo(t('settings.imprimantes.toasts.comNotSupportedIos'));
      return;
    }
    const name = printer.libelle;
    if (await printTestPage(printer.id))
      toast.showSuccess(t('settings.imprimantes.toasts.printSuccess', { name }));
    else {
      // Being built in decides first, whatever typeConnexion says. A type without an entry in
      // CHECKS gets the advice for 'ip'.
      const check = isBuiltIn(printer) ? 'builtIn' : (keyIn(CHECKS, printer.typeConnexion) ?? 'ip');
      const message = t(`printing.check.${check}`);
      const text = t('settings.imprimantes.toasts.printError', { message });
      failure.current = toast.showError(text, name, { duration: 12_000 });
      await testReach(printer.id);
    }
  }

  function connection(printer: ListedImprimante): string {
    if (isIntegratedPrinter(printer)) return t('settings.imprimantes.card.typeIntegrated');
    const { typeConnexion, adresse, port } = printer;
    const kind = t(`settings.imprimantes.card.${keyIn(CARDS, typeConnexion) ?? 'typeCom'}`);
    return `${kind} ${adresse}${typeConnexion === 'IP' && port ? `:${port}` : ''}`.trim();
  }

  function stateOf({ id, statutConnexion }: ListedImprimante): { color: string; text: string } {
    const state = (color: string, name: 'testing' | 'connected' | 'offline' | 'untested') => ({
      color,
      text: t(`settings.imprimantes.status.${name}`),
    });
    // A running test comes before the stored status, which may still be that of an earlier test.
    // Any status other than the two below counts as untested.
    if (tested === id) return state(colors.warning, 'testing');
    if (statutConnexion === 'connectee') return state(colors.success, 'connected');
    if (statutConnexion === 'hors_ligne') return state(colors.error, 'offline');
    return state(colors.textTertiary, 'untested');
  }

  return (
    <>
      <SettingsListPage
        header={headerWith(t('settings.imprimantes.addButton'), () => edit('new'))}
        note={
          imprimantes.length > 0 ? (
            <Text variant="bodySmall" color={colors.textSecondary}>
              {isTestingAll ? t('settings.imprimantes.testingAuto') : ''}
            </Text>
          ) : undefined
        }
        empty={{ icon: 'print-outline', title: t('settings.imprimantes.emptyState') }}
      >
        {imprimantes.map((printer) => {
          const { id, libelle, modele, largeurCaracteres } = printer;
          // A printer that belongs to another device keeps its place in the list with a badge, but
          // can be neither edited nor tested from here.
          const isTheirs = isRemote(printer, deviceCode);
          const { color, text } = stateOf(printer);
          const width = t('settings.imprimantes.card.widthValue', { count: largeurCaracteres });
          return (
            <SettingsListRow
              key={id}
              title={libelle}
              subtitle={[modele, connection(printer), width].filter(Boolean).join(' · ')}
              badge={isTheirs ? t('settings.imprimantes.remote.badge') : undefined}
              leading={<View role="img" aria-label={text} style={[styles.dot, { backgroundColor: color }]} />}
              accessibilityLabel={labelled(t('settings.imprimantes.accessibility.edit'), libelle)}
              onPress={isTheirs ? undefined : () => guardWrite(() => edit(printer))}
              actions={
                isTheirs ? null : (
                  <PrinterTests
                    name={libelle}
                    isTested={tested === id}
                    onTestReach={() => test(id, () => testReach(id))}
                    onPrintPage={() => test(id, () => printPage(printer))}
                  />
                )
              }
            />
          );
        })}
      </SettingsListPage>
      {edited ? (
        <PrinterDialog
          imprimante={edited === 'new' ? null : edited}
          deviceCode={deviceCode}
          onClose={() => setEdited(null)}
        />
      ) : null}
    </>
  );
}

const styles = StyleSheet.create({ dot: { width: 12, height: 12, borderRadius: corners.round } });
