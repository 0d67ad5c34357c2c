/*
 * Decides which screen the register shows, held in one state where null stands for a start under
 * way. A start runs the check of operators and data and takes the screen it names, or the failure
 * screen if it rejects. After that, events from the cloud, from a restore or from a wipe move the
 * register on, mostly after leaving the current work, and the screens do so through the handlers
 * given to them. A flag for outdated data sends the way to the till through a new start, and a ref
 * remembers whether this device has ever started as a register.
 */
import { useCallback, useEffect, useEffectEvent, useRef, useState } from 'react';
import { AfterRestore } from '../backup/restore/AfterRestore';
import { type Restored, restoreEvents } from '../backup/restore/backupRestore';
import type { whyCartStays } from '../cart/paiements/hasUnstoredMoney';
import { useTicketGetter } from '../cart/useTicketGetter';
import { BL_CHANGED_WIPED_EVENT } from '../cloud/BL_CHANGED_WIPED_EVENT';
import { SorvakPairingScreen } from '../cloud/pairing/SorvakPairingScreen';
import { REMOTE_UNPAIR_EVENT } from '../cloud/REMOTE_UNPAIR_EVENT';
import { SorvakCloudRealtime } from '../cloud/realtime/SorvakCloudRealtime';
import { SorvakCloudService } from '../cloud/SorvakCloudService';
import { SorvakProgrammationSyncController } from '../cloud/sync/SorvakProgrammationSyncController';
import { BoWipeService } from '../cloud/wipes/BoWipeService';
import { CustomerDisplayReceiverService } from '../customer_display/CustomerDisplayReceiverService';
import { CustomerDisplayScreen } from '../customer_display/CustomerDisplayScreen';
import { logFailure } from '../data/logFailure';
import { REGISTER_EMPTIED_EVENT } from '../data/REGISTER_EMPTIED_EVENT';
import { useTranslation } from '../i18n/useTranslation';
import { LoadConfigurationScreen } from '../onboarding/loading/LoadConfigurationScreen';
import { OnboardingScreen } from '../onboarding/OnboardingScreen';
import { AuthService } from '../operators/AuthService';
import { LoginScreen } from '../operators/login/LoginScreen';
import type { Operator } from '../operators/Operator';
import { deviceEvents } from '../platform/deviceEvents';
import { platform } from '../platform/platform';
import { DeviceCapabilitiesService } from '../printing/DeviceCapabilitiesService';
import { ScanRefusal } from '../sale/barcode/ScanRefusal';
import { useToast } from '../ui/toasts/useToast';
import type { AppScreen } from './AppScreen';
import { ErrorBoundary } from './ErrorBoundary';
import { keepConnected } from './keepConnected';
import { keepLogShort } from './keepLogShort';
import { LoadingScreen } from './LoadingScreen';
import { leaveWork } from './leaveWork';
import { MainLayout } from './MainLayout';
import { resetRegister } from './resetRegister';
import { checkAuthAndData } from './start/checkAuthAndData';
import { routeAfterData } from './start/routeAfterData';
import { StartFailure } from './start/StartFailure';
import { UpdateHost } from './UpdateHost';
import { useDataCheck } from './useDataCheck';
import { useRehearsal } from './useRehearsal';

const LINE_USERS = {
  refreshLink: CustomerDisplayReceiverService.refreshLink,
  declareCapabilities: DeviceCapabilitiesService.declareCapabilities,
};

/** Starts the register behind its loading screen, then shows the one screen that it is on. */
export function AppContent() {
  const { t } = useTranslation();
  const getCart = useTicketGetter();
  const { clearForNextOperator, showError } = useToast();
  // An effect event, so that the listeners registered once below still speak with the current
  // language and toast function.
  const tellWait = useEffectEvent((why: ReturnType<typeof whyCartStays>) => void showError(t(why)));
  /** None as long as the register starts. */
  const [screen, setScreen] = useState<AppScreen | null>(null);
  const [failure, setFailure] = useState<unknown>(null);
  const [restored, setRestored] = useState<(Restored & { readonly isTold: boolean }) | null>(null);
  /** The register was started with other data than it holds now. */
  const [isOutdated, setIsOutdated] = useState(false);
  const [wasSelling, setWasSelling] = useState(false);
  /** A customer display that was unpaired here must not pair itself again. */
  const [wasUnpaired, setWasUnpaired] = useState(false);
  /** Until it has been one, a customer display is not ready to be a register. */
  const wasRegister = useRef(false);
  const isStarted = screen !== null && screen !== 'startFailed';

  // Keeps its identity between renders, and so does start, which depends on it. Otherwise the
  // effect that runs start would start the register again after a render.
  const fail = useCallback((error: unknown) => {
    setFailure(error);
    setScreen('startFailed');
  }, []);
  const start = useCallback(() => {
    setScreen(null);
    setIsOutdated(false);
    checkAuthAndData().then((first) => {
      if (first !== 'customerDisplay') wasRegister.current = true;
      // A screen set while the check was running wins over its result: a remote unpairing during
      // the start stays on the pairing screen.
      setScreen((current) => current ?? first);
    }, fail);
  }, [fail]);
  useEffect(start, [start]);
  useEffect(() => {
    platform.keepAwake(true);
    return () => platform.keepAwake(false);
  }, []);
  useEffect(keepConnected, []);
  useEffect(keepLogShort, []);
  // The guard is given a function and not a value, so it can ask for the cart as it is at that
  // moment.
  useEffect(() => platform.guardPage(() => getCart().hasItems), [getCart]);
  useDataCheck(isStarted);
  useRehearsal(screen);
  useEffect(() => AuthService.onChange(clearForNextOperator), [clearForNextOperator]);
  // Its orders need the data, and must not cut in on the first steps.
  useEffect(() => (isStarted ? SorvakCloudRealtime.init(LINE_USERS) : undefined), [isStarted]);

  const routeAfterWipe = useEffectEvent(async () => {
    // While the register is starting or has failed to, the screen is left to checkAuthAndData,
    // which names it at the end of the start or after a retry.
    if (!isStarted) return;
    setRestored(null);
    await leaveWork(tellWait);
    await logFailure('[App] routage apres effacement BO:', routeAfterData).then(setScreen, fail);
  });
  /** Nobody is left who could log in, until the new house's catalogue is here. */
  const beginInOtherHouse = useEffectEvent(async () => {
    const wasAtWork = screen === 'main';
    await leaveWork(tellWait);
    // Only a register at its main screen is moved. On any other screen the person stays where they
    // are.
    if (wasAtWork) setScreen('onboarding');
  });
  const startAnew = useEffectEvent(async (backup: Restored) => {
    setRestored({ ...backup, isTold: screen === 'loadConfig' });
    // The first run has more to say, and leads on by itself.
    if (screen === 'onboarding' || screen === 'loadConfig') return setIsOutdated(true);
    // The loading screen covers the old one before the work is left, so nobody can go on selling
    // on data that were just replaced.
    setScreen(null);
    await leaveWork(tellWait);
    start();
  });
  const noteLoaded = useEffectEvent(() => {
    // On this screen the emptying belongs to the loading of other data. Marked as outdated, the
    // register goes through a new start on its way to the till instead of straight to the login.
    if (screen === 'loadConfig') setIsOutdated(true);
  });
  useEffect(() => {
    // Registered once for the life of the component. The handlers are effect events and see the
    // latest screen, so none has to be registered anew when it changes.
    const ends = [
      deviceEvents.on(REGISTER_EMPTIED_EVENT, () => noteLoaded()),
      restoreEvents.on('restored', (backup) => startAnew(backup)),
      deviceEvents.on(REMOTE_UNPAIR_EVENT, async () => {
        await leaveWork(tellWait);
        setScreen('pairing');
      }),
      deviceEvents.on(BL_CHANGED_WIPED_EVENT, () => beginInOtherHouse()),
      BoWipeService.on('applied', () => routeAfterWipe()),
    ];
    return () => {
      for (const end of ends) end();
    };
  }, []);

  async function handlePaired(): Promise<void> {
    if (await SorvakCloudService.isCustomerDisplay()) {
      // Else the mesh and the badge reader would go on behind the guest's screen.
      if (wasRegister.current) platform.restart();
      else setScreen('customerDisplay');
      return;
    }
    // A device that has been a customer display until now never went through a register's start,
    // which has to happen before the onboarding. The screen that the check names is dropped, as
    // pairing leads to the onboarding in any case.
    if (!wasRegister.current) {
      setScreen(null);
      try {
        await checkAuthAndData();
      } catch (error) {
        return fail(error);
      }
      wasRegister.current = true;
    }
    // The onboarding is already up while the catalogue is fetched. A failed sync is only logged,
    // and the routing below then goes by the data that are there.
    setScreen('onboarding');
    await SorvakProgrammationSyncController.requestSorvakProgrammationSync({
      introNote: t('app.syncAfterPairing'),
    }).catch((error) => console.error('[App] synchro post-pairing:', error));
    // Who came along with the catalogue can log in at once.
    const next = await routeAfterData();
    // Staying put for 'onboarding' matters: whoever has gone on to load a configuration during the
    // sync isn't thrown back.
    if (next !== 'onboarding') setScreen(next);
  }

  /** Loaded data may name another card terminal, badge reader or time for backups. */
  const goToCashier = () => (isOutdated ? start() : setScreen('login'));

  async function handleLoginSuccess(operator: Operator): Promise<void> {
    // Awaited first, so the main screen appears only once the login has gone through. If it
    // rejects, the login screen stays.
    await AuthService.login(operator);
    setScreen('main');
  }

  const handleLogout = useCallback((isAsked = false) => {
    // The next tap is for whoever logs in, however long the disk takes.
    void AuthService.logout();
    // A call without an argument counts as a logout that nobody asked for, and the login screen
    // then learns through replacesSale that it took the place of a sale.
    setWasSelling(!isAsked);
    setScreen('login');
  }, []);

  async function handleResetData(): Promise<void> {
    // A reset that reports no success leaves the screen and the notice of a restored backup as
    // they are.
    if (!(await resetRegister())) return;
    setRestored(null);
    setScreen('onboarding');
  }

  function show(shown: AppScreen) {
    switch (shown) {
      case 'startFailed':
        return <StartFailure error={failure} onRetry={start} />;
      case 'onboarding':
        return (
          <OnboardingScreen
            onNavigateToCashier={goToCashier}
            onNavigateToLoadConfig={() => setScreen('loadConfig')}
          />
        );
      case 'loadConfig':
        return (
          <LoadConfigurationScreen
            onNavigateToCashier={goToCashier}
            onNavigateBack={() => setScreen('onboarding')}
          />
        );
      case 'login':
        return (
          <>
            <LoginScreen onLoginSuccess={handleLoginSuccess} replacesSale={wasSelling} />
            <ScanRefusal onlyArticles />
          </>
        );
      // The way back depends on the past of the device: one that has been a register returns to
      // the onboarding, any other goes through a whole start first.
      case 'pairing':
        return (
          <SorvakPairingScreen
            beginsWithCode={wasUnpaired}
            onPaired={handlePaired}
            onBack={() => (wasRegister.current ? setScreen('onboarding') : start())}
          />
        );
      case 'customerDisplay':
        return (
          <CustomerDisplayScreen
            onUnpaired={() => {
              setWasUnpaired(true);
              setScreen('pairing');
            }}
          />
        );
      case 'main':
        // A boundary of its own, so that an error in rendering the main screen leaves the toasts
        // and hosts around it standing.
        return (
          <ErrorBoundary
            fallbackTitle={t('app.errors.main.title')}
            fallbackMessage={t('app.errors.main.message')}
          >
            <MainLayout onNavigateToLogin={handleLogout} onResetData={handleResetData} />
          </ErrorBoundary>
        );
    }
  }

  // Nothing else is mounted during a start, neither the notice after a restore nor the update
  // host.
  if (!screen) return <LoadingScreen />;
  return (
    <>
      {show(screen)}
      {restored && screen !== 'onboarding' && screen !== 'loadConfig' ? (
        <AfterRestore restored={restored} isTold={restored.isTold} />
      ) : null}
      {platform.os === 'android' ? <UpdateHost screen={screen} /> : null}
    </>
  );
}
