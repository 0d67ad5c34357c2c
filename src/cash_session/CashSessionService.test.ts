/*
 * Takes cash sessions through their life on a real test register: opening, sales, movements,
 * counting and closing. Sales are stored as tickets, and the tests then read from the open session
 * what they have brought into each currency's fund. The remaining tests cover which currencies are
 * counted, where the drawer is offered on screen, and when its control may be switched off.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { RealmService } from '../data/RealmService';
import { peutChangerModeTiroir } from '../data/settings/peutChangerModeTiroir';
import { addMode } from '../testing/addMode';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { sellVente } from '../testing/sellVente';
import type { PaiementData } from '../tickets/TicketData';
import { CashSessionService } from './CashSessionService';
import { resoudreAffichageTiroir } from './resoudreAffichageTiroir';

const {
  enregistrerMouvement,
  fermerSession,
  getSessionOuverte,
  modifierMouvement,
  ouvrirSession,
  supprimerMouvement,
} = CashSessionService;

/**
 * Every test gets its own register with three payment modes, since an open session left behind
 * would make the next opening fail.
 */
let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
  addMode('cash', 'especes');
  addMode('foreign', 'especes_devise');
  addMode('card', 'carte');
});
afterEach(() => register.close());

/**
 * The float is 200 francs, entered as two notes of 100.
 */
const ouvrir = (montant = 200) =>
  ouvrirSession({ fondsParDevise: { CHF: { montant, detail: { 100: 2 } } }, caissier: 'Anne' });
/**
 * One row for each currency: code, whether it is controlled, sales total and change given. It
 * needs an open session.
 */
const fonds = () =>
  getSessionOuverte()!.fonds.map(({ codeDevise, controle, cumulVentes, cumulRendus }) => [
    codeDevise,
    controle,
    cumulVentes,
    cumulRendus,
  ]);

// Change can come in two forms. As a negative payment it lowers the sales total, 60.2 − 17.9 =
// 42.3; noted as renduCHF it leaves the total at 50 and is kept apart as 8. Foreign cash counts by
// its own amount, 20 and not 19, in a row of its own under the code in capitals. Cards, tips and
// payments whose mode doesn't exist add nothing.
test.each<[string, Omit<PaiementData, 'id' | 'recusCB'>[], unknown[]]>([
  [
    'cash and its change',
    [
      { modePaiementId: 'cash', montant: 60.2 },
      { modePaiementId: 'cash', montant: -17.9, typePaiement: 'retour' },
    ],
    [['CHF', true, 42.3, 0]],
  ],
  [
    'cards, tips and unknown modes',
    [
      { modePaiementId: 'card', montant: 50 },
      { modePaiementId: 'cash', montant: 5, typePaiement: 'pourboire' },
      { modePaiementId: 'gone', montant: 9 },
    ],
    [['CHF', true, 0, 0]],
  ],
  [
    'foreign cash, in its own currency',
    [{ modePaiementId: 'foreign', montant: 19, devise: 'eur', montantDevise: 20 }],
    [
      ['CHF', true, 0, 0],
      ['EUR', false, 20, 0],
    ],
  ],
  [
    'change noted on the payment',
    [{ modePaiementId: 'cash', montant: 50, renduCHF: 8 }],
    [['CHF', true, 50, 8]],
  ],
])('a sale brings %s into the drawer', async (_, paiements, expected) => {
  // The same sale is made before and after the opening, and only the second may count; otherwise
  // the totals would be doubled.
  sellVente({ paiements });
  await ouvrir();
  sellVente({ paiements });
  expect(fonds()).toEqual(expected);
});

test('a day: opened, moved, sold, counted, closed for good', async () => {
  await expect(fermerSession({ comptages: {} })).rejects.toThrow('Aucune session de caisse ouverte.');
  await ouvrir();
  await expect(ouvrir()).rejects.toThrow('Une session de caisse est deja ouverte sur cet appareil.');
  sellVente({ paiements: [{ modePaiementId: 'cash', montant: 350.45 }] });
  // An amount given as text is accepted and counts as a number.
  await enregistrerMouvement({ type: 'apport', codeDevise: 'CHF', montant: '50' });
  await enregistrerMouvement({ type: 'prelevement', codeDevise: 'CHF', montant: 10 });
  await enregistrerMouvement({ type: 'correction', codeDevise: 'CHF', montant: -0.45, caissier: 'Anne' });
  // No euros were in the float, so this movement alone brings a euro row into the session.
  await enregistrerMouvement({ type: 'depense', codeDevise: 'EUR', montant: 7 });
  await enregistrerMouvement({ type: 'apport', codeDevise: 'CHF', montant: 1000 });
  // Only a correction carries its own sign; the other types take a positive amount, and the type
  // decides whether it adds or takes away.
  await expect(enregistrerMouvement({ type: 'apport', codeDevise: 'CHF', montant: -5 })).rejects.toThrow(
    'Seule une correction accepte un montant negatif.',
  );
  // The ids come in the order of entry: 1 is the withdrawal, raised here from 10 to 100, and 4 the
  // deposit of 1000, which is removed again.
  const ids = getSessionOuverte()!.mouvements.map(({ id }) => id);
  await modifierMouvement({ id: ids[1]!, type: 'prelevement', codeDevise: 'CHF', montant: 100 });
  await supprimerMouvement(ids[4]!);

  const session = await fermerSession({
    comptages: { CHF: { montant: 499.97 } },
    commentaire: 'Pièce perdue',
  });
  expect(session).toMatchObject({
    statut: 'fermee',
    caissierOuverture: 'Anne',
    commentaireFermeture: 'Pièce perdue',
  });
  // For francs, 200 + 350.45 + 50 − 100 − 0.45 = 500 is expected in the drawer. The difference to
  // the counted 499.97 is given as −0.05, so it isn't the plain subtraction, which would be −0.03.
  // Euros weren't counted, so their count and difference stay null instead of 0.
  expect(
    session.fonds.map(({ codeDevise, theorique, montantCompte, ecart, detailCoupures }) => [
      codeDevise,
      theorique,
      montantCompte,
      ecart,
      detailCoupures,
    ]),
  ).toEqual([
    ['CHF', 500, 499.97, -0.05, null],
    ['EUR', -7, null, null, null],
  ]);

  expect(getSessionOuverte()).toBeNull();
  await ouvrir();
  // A movement of the closed session can't be removed, even while a new session is open.
  await expect(supprimerMouvement(ids[0]!)).rejects.toThrow(
    "Ce mouvement n'appartient pas a la session ouverte.",
  );
  expect(RealmService.getRealm().all('SessionCaisse').count()).toBe(2);
});

test('without marked currencies the active one is counted', () => {
  const realm = RealmService.getRealm();
  const codes = () => CashSessionService.getDevisesControlees().map(({ code }) => code);
  const now = new Date();
  const devise = { tauxChange: 1, actif: true, ordre: 0, dateCreation: now, dateModification: now };
  realm.write(() => {
    realm.deleteAll('Devise');
    for (const code of ['CHF', 'EUR', 'USD'])
      realm.create('Devise', { ...devise, id: code, code, libelle: code, symbole: code });
  });
  // All three are marked actif, yet only the francs come back: without controleFondCaisse on any
  // currency, a single one is counted.
  expect(codes()).toEqual(['CHF']);
  realm.write(() => {
    realm.createOrUpdate('Devise', { id: 'EUR', controleFondCaisse: true });
    realm.createOrUpdate('Devise', { id: 'USD', controleFondCaisse: true, actif: false });
  });
  // Once a currency is marked, the francs drop out, and a marked one that isn't actif, here USD,
  // is left out too.
  expect(codes()).toEqual(['EUR']);
});

// Off a tablet or without a mode the drawer shows nowhere. An optional one sits on the rail; a
// mandatory one replaces the sale until a session is open and then moves to the rail.
test.each([
  [false, 'obligatoire', false, false, false],
  [true, null, false, false, false],
  [true, 'facultatif', false, false, true],
  [true, 'obligatoire', false, true, false],
  [true, 'obligatoire', true, false, true],
])(
  'tablet %s, mode %s, open session %s: in place of the sale %s, on the rail %s',
  (isTablet, mode, sessionOuverte, takeover, toucheRail) => {
    expect(resoudreAffichageTiroir({ isTablet, mode, sessionOuverte })).toEqual({ takeover, toucheRail });
  },
);

test('only an open session keeps the drawer’s control from being switched off', () => {
  expect(peutChangerModeTiroir('desactive', true)).toBe(false);
  expect(peutChangerModeTiroir('desactive', false)).toBe(true);
  expect(peutChangerModeTiroir('facultatif', true)).toBe(true);
});
