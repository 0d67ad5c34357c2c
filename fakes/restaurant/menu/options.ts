/**
 * Sets out the questions that go with the dishes, each as a group of options with a least and a
 * greatest number of choices. A group points to its dishes by the name of a folder or of a single
 * article, so several groups can meet on one dish: the folder 'Pizzas' stands under both 'Plus'
 * and 'Sans'. Names are the only link to the menu, so an article or folder renamed there has to be
 * renamed here too. The sales later answer such groups in `chooseOptions`, which goes by the least
 * number of choices.
 */
type Options = {
  readonly libelle: string;
  /**
   * Above 0 the guest has to answer. `chooseOptions` in the sales answers such a group each time,
   * and one that starts at 0 only a quarter of the time, with a single option either way. A
   * minimum of 2 would therefore get one answer too few from it.
   */
  readonly choixMin: number;
  /** 0: as many as the guest likes. */
  readonly choixMax: number;
  /** What each option of the group costs, whatever its own price. */
  readonly prixForce?: number;
  /**
   * The price is that of the option alone, so 0 adds nothing to the dish. Where `prixForce` is set
   * it wins: under 'Extra burger', Bacon at 3 and Cheddar at 2 both cost 2.5.
   */
  readonly options: readonly (readonly [libelle: string, prix: number])[];
  /** Folders of the register whose articles are asked for them, or single articles. */
  readonly pour: readonly string[];
  /**
   * Exceptions to `pour`, by article name: a dish that a whole folder would bring in but that must
   * not be asked about, as 'Papet vaudois' for 'Accompagnement'.
   */
  readonly sauf?: readonly string[];
};

/** What the operator asks the guest, or what comes along unasked, dish by dish. */
export const options: readonly Options[] = [
  {
    libelle: 'Cuisson',
    choixMin: 1,
    choixMax: 1,
    options: [
      ['Bleu', 0],
      ['Saignant', 0],
      ['À point', 0],
      ['Bien cuit', 0],
    ],
    pour: [
      'Entrecôte 200 g',
      'Entrecôte 300 g',
      'Filet de bœuf 180 g',
      'Côte de bœuf pour deux',
      'Burger maison',
      'Cheeseburger',
      'Burger Gruyère & bacon',
    ],
  },
  {
    libelle: 'Accompagnement',
    choixMin: 1,
    choixMax: 2,
    options: [
      ['Frites', 0],
      ['Rösti', 0],
      ['Riz', 0],
      ['Spätzli', 0],
      ['Tagliatelle', 0],
      ['Légumes', 0],
      ['Salade', 0],
      ['Gratin dauphinois', 2.5],
    ],
    pour: ['Viandes', 'Poissons', 'Burgers'],
    sauf: [
      'Émincé de veau, rösti',
      'Ossobuco con polenta',
      'Papet vaudois',
      'Berner Platte',
      'Zanderfilet mit Spinat',
      'Fish & chips',
      'Fritto misto',
    ],
  },
  {
    libelle: 'Sauce',
    choixMin: 0,
    choixMax: 1,
    options: [
      ['Sauce au poivre', 3.5],
      ['Sauce aux morilles', 7],
      ['Café de Paris', 3.5],
      ['Béarnaise', 3.5],
    ],
    pour: ['Entrecôte 200 g', 'Entrecôte 300 g', 'Filet de bœuf 180 g', 'Côte de bœuf pour deux'],
  },
  {
    libelle: 'Sauce à salade',
    choixMin: 1,
    choixMax: 1,
    options: [
      ['Française', 0],
      ['Italienne', 0],
      ['Balsamique', 0],
      ['Sans sauce', 0],
    ],
    pour: ['Salade verte', 'Salade mêlée', 'Petite salade', 'Nüsslisalat mit Ei und Speck'],
  },
  {
    libelle: 'Plus',
    choixMin: 0,
    choixMax: 0,
    options: [
      ['Mozzarella di bufala', 4.5],
      ['Prosciutto crudo', 5],
      ['Funghi', 3],
      ['Olive', 2],
      ['Rucola', 2],
      ['Œuf', 2],
      ['Peperoncino', 0],
    ],
    pour: ['Pizzas'],
  },
  {
    libelle: 'Sans',
    choixMin: 0,
    choixMax: 0,
    options: [
      ['Sans oignon', 0],
      ['Sans ail', 0],
      ['Sans gluten', 3],
      ['Sans lactose', 0],
    ],
    pour: ['Pizzas', 'Burgers', 'Pâtes & risotti'],
  },
  {
    libelle: 'Extra burger',
    choixMin: 0,
    choixMax: 3,
    prixForce: 2.5,
    options: [
      ['Bacon', 3],
      ['Cheddar', 2],
      ['Avocat', 3.5],
      ['Œuf au plat', 2],
    ],
    pour: ['Burgers'],
  },
  {
    libelle: 'Parfums',
    choixMin: 1,
    choixMax: 3,
    options: [
      ['Vanille', 0],
      ['Chocolat', 0],
      ['Fraise', 0],
      ['Pistache', 0],
      ['Stracciatella', 0],
      ['Caramel beurre salé', 0],
      ['Citron', 0],
      ['Framboise', 0],
      ['Double crème', 2],
    ],
    pour: ['Boule de glace', 'Coupe 2 boules', 'Coupe 3 boules'],
  },
  {
    libelle: 'Lait',
    choixMin: 0,
    choixMax: 1,
    options: [
      ['Lait d’avoine', 0.6],
      ['Lait sans lactose', 0],
      ['Décaféiné', 0],
    ],
    pour: ['Renversé', 'Cappuccino', 'Latte macchiato', 'Flat white', 'Schale'],
  },
  {
    // The only option of a group that asks for one comes along unasked.
    libelle: 'Avec',
    choixMin: 1,
    choixMax: 1,
    options: [['Pain et beurre', 0]],
    pour: ['Terrine maison', 'Tartare de truite', 'Tartare de bœuf (80 g)', 'Planchette valaisanne'],
  },
];
