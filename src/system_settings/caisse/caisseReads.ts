/*
 * Pairs each database read of the settings page and its modals with the names of the tables it
 * draws on. The reads for printers and currencies pass on plain objects holding just the fields
 * that are shown.
 */
import { AccountingDayService } from '../../data/dates/AccountingDayService';
import { DeviseService } from '../../data/money/DeviseService';
import { remembered } from '../../data/remembered';
import { ImprimanteService } from '../../printing/ImprimanteService';

/** What the register's page shows of its database. */
export const caisseReads = {
  imprimantes: remembered(['Imprimante'], () =>
    ImprimanteService.getAllImprimantes().map(({ id, libelle, modele, typeConnexion, adresse }) => ({
      id,
      libelle,
      connection: [modele, typeConnexion, adresse].filter(Boolean).join(' - '),
    })),
  ),

  /** The one that receipts really come from, whoever chose it. */
  imprimanteCaisse: remembered(['Imprimante', 'Configuration'], () => {
    const printer = ImprimanteService.getImprimanteCaisse();
    // Without a printer, the empty value is passed on as it is, and callers have to allow for it.
    return printer && { id: printer.id, libelle: printer.libelle };
  }),

  devises: remembered(['Devise'], () =>
    DeviseService.getAllDevises().map(({ code, libelle }) => ({ code, libelle })),
  ),

  startOfDay: remembered(['Configuration'], () => AccountingDayService.getSettings()),
};
