import { AfficheurDisplayService } from '../customer_display/AfficheurDisplayService';
import { AfficheurService } from '../customer_display/AfficheurService';

/** The display that follows single events of the sale; a terminal's second screen is sent the whole cart instead. */
export function serialDisplay(): typeof AfficheurDisplayService | null {
  const afficheur = AfficheurService.getAfficheurClient();
  return afficheur && afficheur.modele !== 'LCD' ? AfficheurDisplayService : null;
}
