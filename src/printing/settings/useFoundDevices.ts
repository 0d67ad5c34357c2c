import { useEffect, useState } from 'react';
import { answerOr } from '../../data/answerOr';
import { platform } from '../../platform/platform';
import type { UsbPrinterCandidate } from '../../platform/UsbPrinters';
import { PrintService } from '../PrintService';

const AGAIN_MS = 3000;

/**
 * What can be chosen for such a connection: serial ports, or printers on USB sockets. While there is nothing, it looks
 * again: somebody is just plugging the cable in.
 */
export function useFoundDevices(typeConnexion: string) {
  const [ports, setPorts] = useState<readonly string[]>([]);
  const [usbDevices, setUsbDevices] = useState<readonly UsbPrinterCandidate[]>([]);

  useEffect(() => {
    if (platform.os === 'ios') return;
    let isOver = false;
    let timer: ReturnType<typeof setTimeout> | undefined;
    async function look(): Promise<void> {
      const [foundPorts, foundDevices] = await Promise.all([
        typeConnexion === 'COM' ? answerOr([], 'Détection des ports:', PrintService.getAvailablePorts) : [],
        typeConnexion === 'USB' ? PrintService.getAvailableUsbDevices() : [],
      ]);
      if (isOver) return;
      setPorts(foundPorts);
      setUsbDevices(foundDevices);
      if (foundPorts.length + foundDevices.length === 0) timer = setTimeout(look, AGAIN_MS);
    }
    if (typeConnexion === 'COM' || typeConnexion === 'USB') void look();
    return () => {
      isOver = true;
      clearTimeout(timer);
    };
  }, [typeConnexion]);

  return { ports, usbDevices };
}
