/*
 * Defines the lists that the payment settings show, each read from the realm and turned into plain
 * objects. Pages get them through useRemembered, while the discount dialog calls its list directly
 * when it saves. Optional fields are given definite values here, so that the pages needn't tell a
 * missing flag from false or a missing text from null.
 */
import { getDeviseActive } from '../../data/money/getDeviseActive';
import { remembered } from '../../data/remembered';
import { STAND_IN } from '../../data/standIns';
import { isNot } from '../../data/store/conditions';
import { ModePaiementService } from '../ModePaiementService';

/** What the pages of payments list, in its order: copies, as the back office may delete the records. */
export const paymentLists = {
  devises: remembered(['Devise'], (realm) =>
    Array.from(realm.all('Devise').sortBy('ordre'), (devise) => ({
      id: devise.id,
      code: devise.code,
      libelle: devise.libelle,
      symbole: devise.symbole,
      tauxChange: devise.tauxChange,
      actif: devise.actif,
      ordre: devise.ordre,
      controleFondCaisse: devise.controleFondCaisse === true,
    })),
  ),
  /** What guests may pay with besides the register's own currency. */
  devisesEtrangeres: remembered(['Devise', 'Configuration'], (realm) => {
    // The register's own currency is recognised by its code, not by its id, and is left out even
    // though it is active.
    const own = getDeviseActive().code;
    // Sorted before it is filtered and copied; both keep that order.
    const actives = realm.all('Devise').where({ actif: true }).sortBy('ordre').toArray();
    return actives.filter(({ code }) => code !== own).map(({ code, libelle }) => ({ code, libelle }));
  }),
  modes: remembered(['ModePaiement'], (realm) =>
    Array.from(
      realm
        .all('ModePaiement')
        .where({ configuration: isNot(STAND_IN.ModePaiement.configuration) })
        .sortBy('ordre'),
      (mode) => ({
        id: mode.id,
        libelle: mode.libelle,
        type: mode.type,
        actif: mode.actif,
        ordre: mode.ordre,
        icone: mode.icone ?? '',
        library: mode.library || 'ionicons',
        devise: mode.devise ?? null,
        tpeEnabled: mode.tpeEnabled === true,
        tpeType: mode.tpeType ?? null,
        isSystem: ModePaiementService.isSystemMode(mode.type),
      }),
    ),
  ),
  remises: remembered(['Remise'], (realm) =>
    Array.from(realm.all('Remise').sortBy('ordre'), ({ id, libelle, type, valeur, actif }) => ({
      id,
      libelle,
      type,
      valeur,
      actif,
    })),
  ),
};

/**
 * These types follow from what the lists return, so a field added to a copy above is known to the
 * pages and dialogs without a second declaration.
 */
export type ListedDevise = ReturnType<typeof paymentLists.devises>[number];
export type ListedMode = ReturnType<typeof paymentLists.modes>[number];
export type ListedRemise = ReturnType<typeof paymentLists.remises>[number];
