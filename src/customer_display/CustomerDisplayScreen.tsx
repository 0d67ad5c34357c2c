/*
 * Draws the guest's view full screen from three sources: the receiver's snapshot, the configured
 * content and a clock that ticks each second. Mounting the screen starts the receiver and
 * unmounting stops it, so the display is only reachable while this is shown. A long press in an
 * unseen corner opens the service menu, from which the device can be unpaired.
 */
import { useEffect, useState, useSyncExternalStore } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { formatSorvakDeviceCode, readCodeSigns } from '../cloud/pairing/formatSorvakDeviceCode';
import { SorvakCloudService } from '../cloud/SorvakCloudService';
import { CustomerDisplayContentService } from './CustomerDisplayContentService';
import { CustomerDisplayReceiverService } from './CustomerDisplayReceiverService';
import { adresseVisuel } from './optionsPresentation';
import { ServiceMenu } from './ServiceMenu';
import { GuestView } from './views/GuestView';

type Props = {
  /** The device no longer belongs to a register. */
  onUnpaired: () => void;
};

/**
 * Long enough that a guest who touches the corner in passing doesn't open the menu.
 */
const LONG_PRESS_MS = 5000;

/** All that a device shows which is paired as a customer display. */
export function CustomerDisplayScreen({ onUnpaired }: Props) {
  // Both are arrow functions bound to the service, so they work when taken out of it and stay the
  // same between renders, which spares a new subscription each time.
  const { subscribe, getSnapshot } = CustomerDisplayReceiverService;
  const snapshot = useSyncExternalStore(subscribe, getSnapshot);
  const [content, setContent] = useState(() => CustomerDisplayContentService.getContenu());
  const [now, setNow] = useState(Date.now);
  const [deviceCode, setDeviceCode] = useState<string | null>(null);
  const [isMenuOpen, setIsMenuOpen] = useState(false);

  useEffect(() => CustomerDisplayContentService.subscribe(setContent), []);
  useEffect(() => {
    CustomerDisplayReceiverService.start().catch(() => {});
    return () => CustomerDisplayReceiverService.stop();
  }, []);
  useEffect(() => {
    // Renders anew each second, so that what GuestView derives from the time moves on without any
    // message from the register.
    const clock = setInterval(() => setNow(Date.now()), 1000);
    return () => clearInterval(clock);
  }, []);
  useEffect(() => {
    SorvakCloudService.getPairingSummary().then(
      (summary) => {
        // Falls back step by step: the formatted code, the raw one if formatting gives nothing,
        // and null if there is no code.
        const code = String(summary?.deviceCode ?? '');
        setDeviceCode(formatSorvakDeviceCode(readCodeSigns(code)) || code || null);
      },
      () => {},
    );
  }, []);

  return (
    <View style={styles.screen}>
      <GuestView
        snapshot={snapshot}
        now={now}
        contenu={content?.contenu ?? null}
        visuels={(content?.visuels ?? []).map(({ chemin }) => adresseVisuel(chemin))}
        deviceCode={deviceCode}
      />
      <Pressable
        aria-hidden
        tabIndex={-1}
        delayLongPress={LONG_PRESS_MS}
        onLongPress={() => setIsMenuOpen(true)}
        style={styles.corner}
      />
      {isMenuOpen ? (
        <ServiceMenu
          snapshot={snapshot}
          deviceCode={deviceCode}
          onClose={() => setIsMenuOpen(false)}
          onUnpaired={onUnpaired}
        />
      ) : null}
    </View>
  );
}

/** A guest has no use for a pointer. */
const withoutPointer: object = { cursor: 'none' };

const styles = StyleSheet.create({
  screen: { ...withoutPointer, flex: 1 },
  /** Nothing of it can be seen: whoever services the display knows where to press. */
  corner: { position: 'absolute', top: 0, right: 0, width: 72, height: 72 },
});
