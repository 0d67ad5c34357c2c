/*
 * Tells the register where its printers and its PIN pad are, all at one address and told apart by
 * port. Each printer with a station also gets a production centre, to which the families it
 * prepares are then assigned. `startMachines` listens on the ports of the same constants, so both
 * sides stay in step.
 */
import { filingOf } from '../../src/data/settings/SETTINGS';
import type { ObjectStore } from '../../src/data/store/ObjectStore';
import { writeSetting } from '../../src/data/writeSetting';

/** The printers, and what the station at each prepares, by family. */
export const PRINTERS = [
  { id: 'caisse', libelle: 'Imprimante caisse', port: 9100 },
  {
    id: 'cuisine',
    libelle: 'Imprimante cuisine',
    port: 9101,
    station: 'Cuisine',
    familles: ['Entrées', 'Plats', 'Viandes', 'Poissons', 'Fromages', 'Pizzas', 'Desserts'],
  },
  {
    id: 'bar',
    libelle: 'Imprimante bar',
    port: 9102,
    station: 'Bar',
    familles: ['Boissons froides', 'Boissons chaudes', 'Bières', 'Vins', 'Apéritifs & spiritueux'],
  },
] as const;

/**
 * `port` is the pad's main port and `registerPort` goes into the setting for channel 1;
 * `startMachines` hands both to the played pad.
 */
export const PIN_PAD = { port: 4100, registerPort: 4112 };

/** Runs inside the caller's write transaction. */
export function writeMachines(realm: ObjectStore, adresse: string): void {
  const now = new Date();
  const always = { actif: true, dateCreation: now, dateModification: now };
  for (const { id, libelle, port, ...prepares } of PRINTERS) {
    realm.create('Imprimante', {
      id: `imprimante-${id}`,
      libelle,
      modele: 'EPSON',
      largeurCaracteres: 42,
      typeConnexion: 'IP',
      adresse,
      port,
      statutConnexion: 'non_testee',
      isImprimanteCaisse: id === 'caisse',
      ...always,
    });
    // The till's printer has no station and so gets no production centre; the check also lets
    // TypeScript see `station` and `familles` below.
    if (!('station' in prepares)) continue;
    realm.create('CentreProduction', {
      id: `centre-${id}`,
      libelle: prepares.station,
      imprimanteId: `imprimante-${id}`,
      espacementEntete: 2,
      unArticleParBon: false,
      imprimerQuantitesSousArticles: true,
      imprimerNomCentre: true,
      imprimerDateHeure: true,
      imprimerNomVendeur: true,
      imprimerSeparateurPlats: false,
      neParCumulerArticles: false,
      nombreTickets: 1,
      ...always,
    });
    // The families must already be stored. The list is replaced, not extended, so a family named
    // at two printers would keep only the later one; families named at none are left alone.
    for (const famille of realm.all('Famille').toArray())
      if (prepares.familles.some((nom) => nom === famille.libelle))
        famille.centresProduction = [`centre-${id}`];
  }

  // Ports are turned into text here because they are stored as settings.
  const terminal = {
    tpe_model: 'nexi_opi',
    nexi_ip_address: adresse,
    nexi_port: String(PIN_PAD.port),
    nexi_port_channel1: String(PIN_PAD.registerPort),
  } as const;
  for (const cle of Object.keys(terminal) as (keyof typeof terminal)[])
    writeSetting(realm, cle, terminal[cle], filingOf(cle));
}
