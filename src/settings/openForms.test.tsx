// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import type { ReactNode } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { groupesOptions } from '../catalogue/groupesOptions';
import { FamilleDialog } from '../catalogue_settings/familles/FamilleDialog';
import { familleLists } from '../catalogue_settings/familles/familles';
import { GroupeOptionsModal } from '../catalogue_settings/groupes_options/GroupeOptionsModal';
import { ProfilTaxeDialog } from '../catalogue_settings/tva/ProfilTaxeDialog';
import { TaxeDialog } from '../catalogue_settings/tva/TaxeDialog';
import { taxLists } from '../catalogue_settings/tva/taxes';
import { ConfigurationManagerService } from '../data/ConfigurationManagerService';
import { RealmService } from '../data/RealmService';
import type { TypeName } from '../data/schema/schemas';
import { GroupDialog } from '../operators/management/GroupDialog';
import { OperatorDialog } from '../operators/management/OperatorDialog';
import { operatorLists } from '../operators/management/operatorLists';
import { DeviseDialog } from '../payment_modes/settings/DeviseDialog';
import { ModePaiementDialog } from '../payment_modes/settings/ModePaiementDialog';
import { paymentLists } from '../payment_modes/settings/paymentLists';
import { RemiseDialog } from '../payment_modes/settings/RemiseDialog';
import { PrintService } from '../printing/PrintService';
import { imprimanteLists } from '../printing/settings/imprimantes';
import { PrinterDialog } from '../printing/settings/PrinterDialog';
import { StationDialog } from '../printing/settings/StationDialog';
import { stations } from '../printing/settings/stations';
import { HeaderConfigurationModal } from '../system_settings/caisse/HeaderConfigurationModal';
import { AroundScreen } from '../testing/AroundScreen';
import { addStation } from '../testing/addStation';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { seedManager } from '../testing/seedManager';

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
  addStation('x');
  // Forms that ask whether a printer answers get false at once, so the outcome does not depend on
  // a device in the network.
  vi.spyOn(PrintService, 'testConnectivite').mockResolvedValue(false);
});
// The forms are unmounted before the register closes, so that none is still on screen when its
// data goes away.
afterEach(async () => {
  cleanup();
  await register.close();
});

const dates = { dateCreation: new Date(0), dateModification: new Date(0) };
/**
 * The id 'x' is what listed and the sync look for, and 'Old' is the text that the test finds in
 * the form and replaces.
 */
const named = { id: 'x', libelle: 'Old', actif: true, ordre: 0, ...dates };
const printer = { modele: 'EPSON', largeurCaracteres: 42, typeConnexion: 'IP', port: 9100 };
/**
 * Picks the record under test out of a list by its id. The exclamation mark only quiets the
 * compiler: if the list lacks the record, the form receives undefined.
 */
const listed = <R extends { readonly id: string | null }>(list: readonly R[]) =>
  list.find(({ id }) => id === 'x')!;
const onClose = () => {};
const teller = { showError: onClose, showSuccess: onClose };
/**
 * The cast through unknown switches off the type check, so a form that calls anything but these
 * two functions would fail only when the test runs.
 */
const messages = teller as unknown as Parameters<typeof OperatorDialog>[0]['messages'];

/** Of each type: a record, its form, and what a sync changes of it while the form is open. */
const FORMS: [TypeName, object, () => ReactNode, object][] = [
  [
    'Famille',
    { ...named, centresProduction: ['BAR', 'GRILL'] },
    () => <FamilleDialog famille={listed(familleLists.familles())} onClose={onClose} />,
    { centresProduction: ['GRILL', 'CUISINE'] },
  ],
  [
    'Taxe',
    { ...named, code: 'X', taux: 7.7, inclureDansPrix: true },
    () => <TaxeDialog taxe={listed(taxLists.taxes())} ordre={1} onClose={onClose} />,
    { taux: 8.1 },
  ],
  [
    'ProfilTaxe',
    { ...named, nom: 'Old', description: 'Old' },
    () => <ProfilTaxeDialog profil={listed(taxLists.profils())} ordre={1} onClose={onClose} />,
    { actif: false },
  ],
  [
    'GroupeOptions',
    { ...named, choixMin: 0, choixMax: 1, forcerPrix: true, prixForce: 1 },
    () => <GroupeOptionsModal editingGroupe={listed(groupesOptions())} onClose={onClose} />,
    { choixMin: 2, choixMax: 3, prixForce: 2 },
  ],
  [
    'ModePaiement',
    { ...named, type: 'carte', icone: 'card' },
    () => <ModePaiementDialog mode={listed(paymentLists.modes())} ordre={1} onClose={onClose} />,
    { tpeEnabled: true, tpeType: 'worldline_tim' },
  ],
  [
    'Remise',
    { ...named, type: 'pourcentage', valeur: 10 },
    () => <RemiseDialog remise={listed(paymentLists.remises())} ordre={1} onClose={onClose} />,
    { valeur: 20 },
  ],
  [
    'Devise',
    { ...named, code: 'XXX', symbole: 'x', tauxChange: 1 },
    () => <DeviseDialog devise={listed(paymentLists.devises())} onClose={onClose} />,
    { tauxChange: 0.95 },
  ],
  [
    'CentreProduction',
    { id: 'x', libelle: 'Old', imprimanteId: 'p1' },
    () => <StationDialog station={listed(stations())} onClose={onClose} />,
    { imprimanteId: 'p2' },
  ],
  [
    'Imprimante',
    { ...named, ...printer, adresse: '127.0.0.8' },
    () => (
      <PrinterDialog imprimante={listed(imprimanteLists.imprimantes())} deviceCode="D1" onClose={onClose} />
    ),
    { adresse: '127.0.0.9' },
  ],
  [
    'Utilisateur',
    { ...named, nom: 'Old', prenom: 'Ann', groupeId: 'manager' },
    () => (
      <OperatorDialog
        operator={listed(operatorLists.operators())}
        groupes={[]}
        markers={[]}
        messages={messages}
        onClose={onClose}
      />
    ),
    { groupeId: 'caissier', actif: false },
  ],
];

// Each case goes through the same steps: store the record, open its form, change other fields from
// outside, correct the name, save, and look at what is stored. For a Taxe, the form opens with
// taux 7.7 and the sync brings 8.1. A form that saved all the fields it opened with would write
// 7.7 back and fail here.
test.each(FORMS)(
  'whoever corrects a name in the form of a %s keeps what a sync has changed meanwhile',
  async (type, record, form, brought) => {
    const realm = RealmService.getRealm();
    realm.write(() => {
      seedManager(realm);
      realm.createOrUpdate(type, record as { id: string });
    });
    // The form is a function, called only now, because it reads the record from its list at that
    // moment and the record has just been written.
    render(form(), { wrapper: AroundScreen });
    // Plays the sync: it names the id and the changed fields only. act lets React finish the
    // updates that this write sets off before the test types anything.
    act(() => realm.write(() => realm.createOrUpdate(type, { id: 'x', ...brought })));
    // More than one field may hold 'Old', as nom and description do in a ProfilTaxe. getAllBy
    // accepts that where getBy would throw, and the first match has to be the name that is checked
    // at the end.
    const field = screen.getAllByDisplayValue('Old')[0]!;
    fireEvent.change(field, { target: { value: 'New' } });
    // The save button is worded differently from form to form. The anchors demand the whole text,
    // so a title that merely contains one of these words does not match. The async act also waits
    // for the promises that the save sets off.
    await act(async () => fireEvent.click(screen.getByText(/^(Sauvegarder|Enregistrer|Modifier)$/)));
    // ProfilTaxe and Utilisateur have a nom and are checked by it, although named gives them a
    // libelle as well; the others are checked by libelle.
    const name = 'nom' in record ? 'nom' : 'libelle';
    // Both edits must have survived, for a Taxe taux 8.1 and libelle 'New'. Fields that are not
    // named here are not compared.
    expect(realm.find(type, 'x')).toMatchObject({ ...brought, [name]: 'New' });
  },
);

test('what the back office has set in the header of receipts stays when something else is corrected', async () => {
  ConfigurationManagerService.updateConfiguration('pays', 'CH');
  render(<HeaderConfigurationModal messages={messages} onClose={onClose} />, { wrapper: AroundScreen });
  // The number arrives once the dialog is open, so it was not among the values the dialog started
  // from. void keeps the callback from returning a result, which act would wait for if it were a
  // promise.
  act(() => void ConfigurationManagerService.updateConfiguration('numero_tva', 'CHE-123.456.789'));
  fireEvent.change(screen.getByLabelText(/^Nom/), { target: { value: 'Café du Port' } });
  await act(async () => fireEvent.click(screen.getByText('Sauvegarder')));
  expect(ConfigurationManagerService.getHeaderConfigurations()).toMatchObject({
    ...{ nom_entreprise: 'Café du Port', numero_tva: 'CHE-123.456.789' },
  });
});

test('a right that was taken away from a group meanwhile stays away when another one is given', async () => {
  const realm = RealmService.getRealm();
  // Reads the stored group anew at each call, so after the save it shows what was written and not
  // what the dialog holds.
  const rights = () => realm.find('GroupeUtilisateur', 'x')!.permissions.map(({ id }) => id);
  // Replaces the whole list instead of adding to it, so whatever is not named is taken away.
  const give = (...ids: string[]) =>
    realm.write(() => {
      realm.find('GroupeUtilisateur', 'x')!.permissions = ids.map((id) => realm.find('Permission', id)!);
    });
  realm.write(() => {
    seedManager(realm);
    realm.create('GroupeUtilisateur', { id: 'x', nom: 'Extras', actif: true, dateCreation: new Date(0) });
  });
  give('VENTE_CREER', 'RAPPORTS_VOIR');
  render(
    <GroupDialog
      groupe={listed(operatorLists.groupes())}
      permissions={operatorLists.permissions()}
      teller={teller}
      onClose={onClose}
    />,
    { wrapper: AroundScreen },
  );
  // The dialog opened with VENTE_CREER and RAPPORTS_VOIR, and the second is now withdrawn behind
  // its back. Saving the opening list plus the newly ticked right would store three rights; only
  // two may remain.
  act(() => give('VENTE_CREER'));
  fireEvent.click(screen.getByLabelText('Gérer les utilisateurs'));
  await act(async () => fireEvent.click(screen.getByText('Modifier')));
  // Sorted, because the order in which the rights are stored does not matter here.
  expect(rights().sort()).toEqual(['UTILISATEURS_GERER', 'VENTE_CREER']);
});
