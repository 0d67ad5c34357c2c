/*
 * Draws the input for a printer's address, which depends on the connection type: a list of ports,
 * a list of USB devices, a text field with a Bluetooth picker beside it, or a text field for a
 * network address. The address itself lives with the caller: it comes in as adresse, and what is
 * typed or chosen goes out through onChange. The one state held here is whether the Bluetooth
 * picker is open.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import type { UsbPrinterCandidate } from '../../platform/UsbPrinters';
import { Button } from '../../ui/Button';
import { Notice } from '../../ui/Notice';
import { Select } from '../../ui/Select';
import { TextField } from '../../ui/TextField';
import { spacing } from '../../ui/theme/spacing';
import { BluetoothPicker } from './BluetoothPicker';

type Props = {
  typeConnexion: string;
  adresse: string;
  onChange: (adresse: string) => void;
  /** What was found to choose from. */
  ports: readonly string[];
  usbDevices: readonly UsbPrinterCandidate[];
};

/** Where the printer is: each kind of connection has its own sort of address. */
export function AddressField({ typeConnexion, adresse, onChange, ports, usbDevices }: Props) {
  const { t } = useTranslation();
  // Needed by the Bluetooth case alone, but it stands before the switch because hooks must run in
  // the same order on each render, while typeConnexion can change between renders.
  const [picks, setPicks] = useState(false);
  const label = (kind: 'ip' | 'bt' | 'usb' | 'com') =>
    `${t(`settings.imprimantes.dialog.labelAddress.${kind}`)} *`;
  switch (typeConnexion) {
    // An address that is not among the found ports shows as the empty choice, but adresse keeps
    // its value until something is chosen. With the ports COM1 and COM2 and the address COM3, the
    // list gets an empty value.
    case 'COM': {
      if (ports.length === 0) return <Notice text={t('settings.imprimantes.dialog.noPorts')} />;
      const none = { value: '', label: t('settings.imprimantes.dialog.selectPort') };
      return (
        <Select
          label={label('com')}
          options={[none, ...ports.map((port) => ({ value: port, label: port }))]}
          value={ports.includes(adresse) ? adresse : ''}
          onChange={onChange}
        />
      );
    }
    case 'USB': {
      if (usbDevices.length === 0) return <Notice text={t('settings.imprimantes.dialog.noUsbDevices')} />;
      // Both ids joined by a colon form the address of a USB printer: 10 and 20 give "10:20". The
      // stored adresse is compared with this same string below, so a change of its form would
      // leave stored printers unselected.
      const devices = usbDevices.map(({ vendorId, productId, productName, manufacturerName }) => ({
        value: `${vendorId}:${productId}`,
        label: `${productName || t('settings.imprimantes.card.usbDeviceGenerique')} (${manufacturerName || '?'})`,
      }));
      const none = { value: '', label: t('settings.imprimantes.dialog.selectUsbDevice') };
      return (
        <Select
          label={label('usb')}
          options={[none, ...devices]}
          value={devices.some(({ value }) => value === adresse) ? adresse : ''}
          onChange={onChange}
        />
      );
    }
    case 'BT':
      return (
        <View style={styles.bluetooth}>
          <TextField
            label={label('bt')}
            placeholder="AA:BB:CC:DD:EE:FF"
            autoCapitalize="characters"
            spellCheck={false}
            value={adresse}
            onChangeText={onChange}
            hint={t('settings.imprimantes.dialog.btPairHint')}
          />
          <Button
            variant="surface"
            icon="bluetooth"
            title={t('settings.imprimantes.dialog.btPairedDevices')}
            onPress={() => setPicks(true)}
          />
          {picks ? (
            <BluetoothPicker
              onChoose={(chosen) => {
                // The picker closes first, then the chosen address replaces whatever was typed.
                setPicks(false);
                onChange(chosen);
              }}
              onClose={() => setPicks(false)}
            />
          ) : null}
        </View>
      );
    default:
      return (
        <TextField
          label={label('ip')}
          placeholder="192.168.1.100"
          inputMode="decimal"
          value={adresse}
          // The comma is where the numeric keys of many keyboards have their dot. What is pasted may name the port, too, or
          // be the address of the printer's own page.
          onChangeText={(text) =>
            onChange(
              text
                .replace(/^\s*\w+:\/\//, '')
                .replace(/[:/].*/s, '')
                .replaceAll(',', '.')
                .replace(/[^\d.]/g, ''),
            )
          }
        />
      );
  }
}

const styles = StyleSheet.create({ bluetooth: { gap: spacing.snug } });
