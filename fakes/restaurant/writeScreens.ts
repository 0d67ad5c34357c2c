import type { ObjectStore } from '../../src/data/store/ObjectStore';
import { TYPE_BOUTON } from '../../src/data/TYPE_BOUTON';

/** By the name of a screen or folder; what has none takes that of the place where it lies. */
const COULEURS: Readonly<Record<string, string>> = {
  Midi: '#1968F1',
  Cuisine: '#FF9500',
  Entrées: '#34C759',
  Viandes: '#8B4513',
  Poissons: '#5AC8FA',
  Fromage: '#FFCC00',
  'Pâtes & risotti': '#FFA07A',
  Pizzas: '#FF3B30',
  Enfants: '#AF52DE',
  Garnitures: '#7ED321',
  Desserts: '#E91E63',
  Glaces: '#00C7BE',
  Boissons: '#5856D6',
  'Sans alcool': '#00C7BE',
  Chaud: '#795548',
  Bières: '#FF9500',
  Digestifs: '#607D8B',
  Vins: '#9B59B6',
  Blancs: '#FFCC00',
  Rouges: '#E91E63',
  'Bulles & rosés': '#FFA07A',
  Hôtel: '#2D4469',
  Boutique: '#8E8E93',
};

/** Colours the screens and puts their buttons in the menu's order. Runs inside the caller's write transaction. */
export function writeScreens(realm: ObjectStore): void {
  const couleurs = new Map<string | null, string>();
  for (const ecran of realm.all('Ecran').toArray()) {
    ecran.couleur = COULEURS[ecran.nomEcran] ?? ecran.couleur;
    couleurs.set(ecran.id, ecran.couleur);
  }
  for (const [place, bouton] of realm.all('BoutonEcran').toArray().entries()) {
    const around = couleurs.get(bouton.idParent) ?? couleurs.get(bouton.idEcranMenuKiosk)!;
    bouton.couleur = (bouton.typeBouton === TYPE_BOUTON.DOSSIER && COULEURS[bouton.libelleBouton]) || around;
    bouton.ordre = place;
    couleurs.set(bouton.id, bouton.couleur);
  }
}
