import { answerOr } from '../../data/answerOr';
import { getDeviseActive } from '../../data/money/getDeviseActive';
import { arrondiCentime } from '../../data/money/roundToStep';
import { RealmService } from '../../data/RealmService';
import { isOn } from '../../data/settings/isOn';

/** The total in euros, such as "44.11 EUR"; null unless the business wants it on its prints and has a rate. */
export function getConvertedTotalEurLine(total: number | null | undefined): string | null {
  return answerOr(null, 'Erreur lors du calcul du total TTC en EUR pour impression:', () => {
    if (!isOn('print_total_ttc_eur_enabled')) return null;
    const euro = RealmService.getReadable().all('Devise').where({ code: 'EUR', actif: true }).first();
    if (!euro || euro.tauxChange <= 0 || getDeviseActive().code === 'EUR') return null;
    return `${arrondiCentime((total ?? 0) / euro.tauxChange).toFixed(2)} EUR`;
  });
}
