/*
 * Shows the paired Bluetooth devices in a dialog and hands the normalized address of the pressed
 * one to onChoose. The devices are fetched once, on mount; until they arrive the state is null and
 * a loading indicator is drawn, while an empty list gives a notice worded for the platform. The
 * dialog does not close itself: the caller has to stop rendering it.
 */
import { useEffect, useState } from 'react';
import { useTranslation } from '../../i18n/useTranslation';
import { platform } from '../../platform/platform';
import { Dialog } from '../../ui/Dialog';
import { LoadingIndicator } from '../../ui/LoadingIndicator';
import { Notice } from '../../ui/Notice';
import { SettingsList } from '../../ui/settings/SettingsList';
import { SettingsListRow } from '../../ui/settings/SettingsListRow';
import { PrintService } from '../PrintService';

/**
 * Derived from what the service returns, so it follows a change there.
 */
type Devices = Awaited<ReturnType<typeof PrintService.getBondedBluetoothDevices>>;
type Props = { onChoose: (address: string) => void; onClose: () => void };

/** Offers the devices that the machine is paired with. */
export function BluetoothPicker({ onChoose, onClose }: Props) {
  const { t } = useTranslation();
  const [devices, setDevices] = useState<Devices | null>(null);
  useEffect(() => {
    // The cleanup below sets this when the dialog goes away, and an answer that comes later is
    // dropped.
    let isOver = false;
    void PrintService.getBondedBluetoothDevices().then((found) => {
      if (!isOver) setDevices(found);
    });
    return () => {
      isOver = true;
    };
  }, []);
  return (
    <Dialog visible title={t('settings.imprimantes.btDialog.title')} onClose={onClose}>
      {devices?.length === 0 ? (
        <Notice
          text={t(`settings.imprimantes.toasts.${platform.os === 'ios' ? 'btNoneIos' : 'btNoneAndroid'}`)}
        />
      ) : devices ? (
        <SettingsList>
          {devices.map(({ name, address }) => (
            <SettingsListRow
              key={address}
              title={name || address}
              subtitle={address}
              onPress={() => onChoose(PrintService.normalizeBluetoothMac(address))}
            />
          ))}
        </SettingsList>
      ) : (
        <LoadingIndicator />
      )}
    </Dialog>
  );
}
