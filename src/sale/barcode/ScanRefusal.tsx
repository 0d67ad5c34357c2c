import { useEffect, useEffectEvent } from 'react';
import { BarcodeService } from '../../catalogue/BarcodeService';
import { platform } from '../../platform/platform';
import { useBarcodeUnknown } from './useBarcodeUnknown';
import { useRefusal } from './useRefusal';

type Props = {
  /** Other codes aren't named: where people log in, somebody may have typed a PIN. */
  onlyArticles?: boolean;
};

/** Refuses what is scanned where nothing is sold. Draws nothing. */
export function ScanRefusal({ onlyArticles = false }: Props) {
  const refuse = useRefusal(useBarcodeUnknown().alarm);
  const receive = useEffectEvent((code: string) => {
    if (!onlyArticles || BarcodeService.findArticleByBarcode(code)) refuse(code, 'onNoTicket');
  });
  useEffect(() => platform.keys.onCode((code) => receive(code)), []);
  return null;
}
