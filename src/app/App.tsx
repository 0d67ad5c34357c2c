/*
 * Composes the tree of the application, where the nesting decides what survives a failure. The
 * error boundary stands inside the language, theme and ticket providers: an error in rendering
 * below it replaces screens, payment and toasts together, while those three stay mounted. The
 * hosts for syncing, seeding and the change of location lie within the payment provider but
 * outside the modal provider, and the notices of printing, mesh and backup hang directly below the
 * toast provider. The bare import among the others is there for its side effects, which run on
 * loading, before the first render.
 */
import { AutoBackupToasts } from '../backup/AutoBackupToasts';
import './start/otherMachines';
import { BlChangeWipeHost } from '../cloud/pairing/BlChangeWipeHost';
import { SeedingChoiceHost } from '../cloud/seeding/SeedingChoiceHost';
import { SorvakProgrammationSyncHost } from '../cloud/sync/SorvakProgrammationSyncHost';
import { useTranslation } from '../i18n/useTranslation';
import { MultiCaisseOutboxAlert } from '../mesh/MultiCaisseOutboxAlert';
import { PrintRelayToasts } from '../mesh/PrintRelayToasts';
import { SoldElsewhereToasts } from '../mesh/SoldElsewhereToasts';
import { PaiementProvider } from '../payment/PaiementProvider';
import { KitchenToasts } from '../printing/KitchenToasts';
import { PrintToasts } from '../printing/PrintToasts';
import { TicketProvider } from '../sale/start/TicketProvider';
import { LanguageProvider } from '../ui/language/LanguageProvider';
import { ModalProvider } from '../ui/modals/ModalProvider';
import { ThemeProvider } from '../ui/theme/ThemeProvider';
import { ToastProvider } from '../ui/toasts/ToastProvider';
import { AppContent } from './AppContent';
import { BoWipeHost } from './BoWipeHost';
import { ErrorBoundary } from './ErrorBoundary';

/** The whole register: what every screen shares, the screen itself, and what may speak up over any screen. */
export function App() {
  // Called above LanguageProvider, so it can't draw on a context which that one provides. The
  // texts are needed here because the boundary gets them as plain props.
  const { t } = useTranslation();
  return (
    <LanguageProvider>
      <ThemeProvider>
        <TicketProvider>
          <ErrorBoundary
            fallbackTitle={t('app.errors.critical.title')}
            fallbackMessage={t('app.errors.critical.message')}
            canReset={false}
          >
            <ToastProvider>
              <PaiementProvider>
                <ModalProvider>
                  <AppContent />
                </ModalProvider>
                <SorvakProgrammationSyncHost />
                <SeedingChoiceHost />
                <BlChangeWipeHost />
              </PaiementProvider>
              <PrintRelayToasts />
              <SoldElsewhereToasts />
              <PrintToasts />
              <KitchenToasts />
              <AutoBackupToasts />
              <BoWipeHost />
              <MultiCaisseOutboxAlert />
            </ToastProvider>
          </ErrorBoundary>
        </TicketProvider>
      </ThemeProvider>
    </LanguageProvider>
  );
}
