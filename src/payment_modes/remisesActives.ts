import { remembered } from '../data/remembered';

/** The discounts that the cashier is offered, in their order. */
export const remisesActives = remembered(['Remise'], (realm) =>
  Array.from(realm.all('Remise').where({ actif: true }).sortBy('ordre'), ({ id, libelle, type, valeur }) => ({
    id,
    libelle,
    type,
    valeur,
  })),
);
