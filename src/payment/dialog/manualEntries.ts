/*
 * Turns the amount read by `lireSaisie` into the payment entries to record, without storing them
 * itself. Foreign cash gives one entry with both currencies; other payments give one entry, or a
 * payment and its tip.
 */
import type { ModeChoisi, PaymentEntry } from '../../cart/paiements/PaymentEntry';
import type { PaiementState } from '../../cart/paiements/paiementReducer';
import { exactAmount } from '../../data/money/roundToStep';
import { estEspeces } from '../../data/payment_modes/estEspeces';
import { tipEntries } from '../card/tipEntries';
import { CurrencyConversionService } from '../currency/CurrencyConversionService';
import type { Saisie } from './lireSaisie';

/** What is recorded when the operator takes the amount that was read. Change is left to the payments' totals. */
export function manualEntries(
  modePaiement: ModeChoisi,
  { montant, enBase, excedent, conversion }: Saisie,
  { montantTotal, montantRestant }: Pick<PaiementState, 'montantTotal' | 'montantRestant'>,
  enPourboire: boolean,
): PaymentEntry[] {
  const date = new Date();
  if (conversion) {
    const { code } = conversion.devise;
    // Taking exactly what remains skips the rate, which could leave a centime: with nothing paid
    // before, 50 taken on a total of 50 gives 0.
    const renduCHF =
      enBase === montantRestant
        ? exactAmount(enBase - montantTotal)
        : CurrencyConversionService.calculateChangeVersBase(montantTotal, montant, code);
    return [
      {
        modePaiement,
        montant: enBase,
        montantDevise: montant,
        devise: code,
        renduDevise: CurrencyConversionService.calculateChangeEnDeviseEtrangere(montantTotal, montant, code),
        renduCHF,
        tauxChange: conversion.tauxChange,
        date,
      },
    ];
  }
  // With 20 left and 25 given, the entry holds the full 25 unless the excess is a tip; then it
  // holds 20 and `tipEntries` gets the other 5.
  if (!enPourboire || excedent === 0) return [{ modePaiement, montant, date }];
  const type = estEspeces(modePaiement) ? 'pourboire_especes' : 'pourboire_tpe';
  return [{ modePaiement, montant: montantRestant, date }, ...tipEntries(type, excedent)];
}
