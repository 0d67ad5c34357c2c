/*
 * Declares the settings as data: groups with child pages, and pages that stand alone.
 * SettingsScreen filters this tree by permission for the menu, flattens it to find the chosen
 * page, and calls that page's function to get its element. A page that has sub-pages opens them by
 * key through openSubPage, and the screen looks the key up in subPages. An id also names the
 * entry's title and description in the translations, so a new entry needs those texts too.
 */
import { ArticlesManagementScreen } from '../catalogue_settings/articles/ArticlesManagementScreen';
import { EcransSettings } from '../catalogue_settings/ecrans/EcransSettings';
import { FamillesSettings } from '../catalogue_settings/familles/FamillesSettings';
import { GroupesOptionsScreen } from '../catalogue_settings/groupes_options/GroupesOptionsScreen';
import { ProfilsTaxeSettings } from '../catalogue_settings/tva/ProfilsTaxeSettings';
import { TaxesSettings } from '../catalogue_settings/tva/TaxesSettings';
import { TVASettings } from '../catalogue_settings/tva/TVASettings';
import { AfficheurSettings } from '../customer_display/settings/AfficheurSettings';
import { MultiCaisseSettings } from '../mesh/diagnostic/MultiCaisseSettings';
import { CATALOG_EDIT_PERMISSIONS } from '../operators/CATALOG_EDIT_PERMISSIONS';
import { GroupManagementScreen } from '../operators/management/GroupManagementScreen';
import { UserManagementScreen } from '../operators/management/UserManagementScreen';
import { UtilisateursSettings } from '../operators/management/UtilisateursSettings';
import { BadgeDallasSettings } from '../operators/readers/BadgeDallasSettings';
import { DevisesSettings } from '../payment_modes/settings/DevisesSettings';
import { PaiementsSettings } from '../payment_modes/settings/PaiementsSettings';
import { RemisesSettings } from '../payment_modes/settings/RemisesSettings';
import { ImpressionSettings } from '../printing/settings/ImpressionSettings';
import { CetAppareilSettings } from '../system_settings/CetAppareilSettings';
import { CaisseSettings } from '../system_settings/caisse/CaisseSettings';
import { SystemeSettings } from '../system_settings/SystemeSettings';
import { TpeSettings } from '../terminals/settings/TpeSettings';
import { PeripheriquesSettings } from './PeripheriquesSettings';
import type { SettingsMenu } from './SettingsMenu';

/**
 * Shared by the pages that are seen with ARTICLES_VOIR: reading takes that permission, while
 * changing a record and creating one each take their own.
 */
const CATALOGUE = {
  change: CATALOG_EDIT_PERMISSIONS.modifier,
  create: CATALOG_EDIT_PERMISSIONS.creer,
} as const;

/** Every page of the settings, in the order of the menu. The first one is open when the settings are entered. */
export const SETTINGS_MENU: SettingsMenu = [
  {
    id: 'produits',
    icon: 'layers-outline',
    children: [
      {
        id: 'articles',
        icon: 'cube-outline',
        requiredPermission: 'ARTICLES_VOIR',
        rights: CATALOGUE,
        // SettingsScreen calls this as a plain function during its own render, so it should only
        // return an element: a hook used here would belong to the screen and change with the
        // chosen page. As the first item of the first group, this page is also the starting one.
        page: () => <ArticlesManagementScreen />,
      },
      {
        id: 'groupesOptions',
        icon: 'options-outline',
        requiredPermission: 'ARTICLES_VOIR',
        rights: CATALOGUE,
        page: () => <GroupesOptionsScreen />,
      },
      {
        id: 'familles',
        icon: 'folder-outline',
        requiredPermission: 'ARTICLES_VOIR',
        rights: CATALOGUE,
        page: () => <FamillesSettings />,
      },
      {
        id: 'ecrans',
        icon: 'desktop-outline',
        requiredPermission: 'CONFIGURATION_MODIFIER',
        rights: { changeArticle: CATALOG_EDIT_PERMISSIONS.modifier },
        // Here the page itself takes the configuration permission, and the acts on articles made
        // from it are tied separately to the catalogue's permission to modify.
        page: () => <EcransSettings />,
      },
      {
        id: 'tva',
        icon: 'calculator-outline',
        requiredPermission: 'CONFIGURATION_MODIFIER',
        // The strings given to openSubPage must be keys of subPages below. They are typed as plain
        // strings, so a misspelt one compiles, and the screen then goes on showing this index.
        page: ({ openSubPage }) => (
          <TVASettings
            onNavigateToTaxes={() => openSubPage('taxes')}
            onNavigateToProfilsTaxe={() => openSubPage('profils')}
          />
        ),
        subPages: { taxes: TaxesSettings, profils: ProfilsTaxeSettings },
      },
    ],
  },
  {
    id: 'paiementsGroup',
    icon: 'wallet-outline',
    children: [
      {
        id: 'paiements',
        icon: 'card-outline',
        requiredPermission: 'CONFIGURATION_MODIFIER',
        page: () => <PaiementsSettings />,
      },
      {
        id: 'devises',
        icon: 'cash-outline',
        requiredPermission: 'CONFIGURATION_MODIFIER',
        page: () => <DevisesSettings />,
      },
      {
        id: 'remises',
        icon: 'pricetag-outline',
        requiredPermission: 'CONFIGURATION_MODIFIER',
        page: () => <RemisesSettings />,
      },
    ],
  },
  {
    id: 'utilisateurs',
    icon: 'people-outline',
    requiredPermission: 'UTILISATEURS_GERER',
    // This is one item with its own index page, not a group, so users and groups don't appear as
    // menu entries. Both sub-pages are guarded by the same UTILISATEURS_GERER as the index.
    page: ({ openSubPage }) => (
      <UtilisateursSettings
        onNavigateToUsers={() => openSubPage('users')}
        onNavigateToGroups={() => openSubPage('groups')}
      />
    ),
    subPages: { users: UserManagementScreen, groups: GroupManagementScreen },
  },
  {
    id: 'peripheriques',
    icon: 'hardware-chip-outline',
    requiredPermission: 'CONFIGURATION_MODIFIER',
    // The index leaves out some devices on iOS, but their sub-pages stay registered here on every
    // platform; only the way to them is missing.
    page: ({ openSubPage }) => (
      <PeripheriquesSettings
        onNavigateToImprimantes={() => openSubPage('imprimantes')}
        onNavigateToAfficheur={() => openSubPage('afficheur')}
        onNavigateToTpe={() => openSubPage('tpe')}
        onNavigateToBadgeDallas={() => openSubPage('badgeDallas')}
      />
    ),
    subPages: {
      imprimantes: ImpressionSettings,
      afficheur: AfficheurSettings,
      tpe: TpeSettings,
      badgeDallas: BadgeDallasSettings,
    },
  },
  {
    id: 'cetAppareil',
    icon: 'phone-portrait-outline',
    requiredPermission: 'CONFIGURATION_MODIFIER',
    page: () => <CetAppareilSettings />,
  },
  {
    id: 'multicaisses',
    icon: 'git-network-outline',
    requiredPermission: 'CONFIGURATION_MODIFIER',
    page: () => <MultiCaisseSettings />,
  },
  {
    id: 'caisse',
    icon: 'storefront-outline',
    requiredPermission: 'CONFIGURATION_MODIFIER',
    page: () => <CaisseSettings />,
  },
  {
    id: 'systeme',
    icon: 'settings-outline',
    requiredPermission: 'CONFIGURATION_MODIFIER',
    // The only page that uses what the main layout hands over: onResetData comes from the props of
    // SettingsScreen, which are spread into each call of page.
    page: ({ onResetData }) => <SystemeSettings onResetData={onResetData} />,
  },
];
