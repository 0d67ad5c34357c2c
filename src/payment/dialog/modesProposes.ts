import { remembered } from '../../data/remembered';
import { ModePaiementService } from '../../payment_modes/ModePaiementService';

/** The ways to pay that an operator can choose, as they are now. Payments keep these copies. */
export const modesProposes = remembered(['ModePaiement'], () =>
  ModePaiementService.getActiveModes().map((mode) => ({
    id: mode.id,
    libelle: mode.libelle,
    type: mode.type,
    actif: mode.actif,
    ordre: mode.ordre,
    icone: mode.icone,
    library: mode.library || null,
    devise: mode.devise || null,
    configuration: mode.configuration || null,
    tpeEnabled: mode.tpeEnabled ?? false,
    tpeType: mode.tpeType || null,
  })),
);
