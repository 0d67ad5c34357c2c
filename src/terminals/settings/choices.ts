/*
 * Supplies the options and the explanatory sentences that the terminal settings page shows.
 */
import { TERMINAL_MODELS } from '../TERMINAL_MODELS';
import type { Choice } from './DescribedSelect';

/**
 * The key of each model becomes its id, which is what the picker hands to chooseModel and what
 * gets stored. The options follow the order of TERMINAL_MODELS.
 */
export const MODELS: readonly Choice[] = Object.entries(TERMINAL_MODELS).map(
  ([id, { label, description, icon }]) => ({ id, label, description, icon }),
);

/**
 * These ids are stored and compared literally in TpeSettings and settingsToSave, so they must
 * change together.
 */
export const MODES: readonly Choice[] = [
  {
    id: 'broadcast',
    label: 'Broadcast',
    description: 'Découverte automatique sur le réseau local',
    icon: 'wifi',
  },
  { id: 'fixedIp', label: 'IP Fixe', description: 'Connexion directe par adresse IP', icon: 'globe' },
];

export const BROADCAST_HINT =
  "En mode Broadcast, le terminal et l'appareil doivent être sur le même réseau local. Le terminal sera découvert automatiquement via son identifiant (TID).";
export const FIXED_IP_HINT =
  'En mode IP Fixe, connectez-vous directement au terminal via son adresse IP. Le port par défaut est 7784.';
export const YAVIN_HINT =
  "Le mode de paiement « carte » doit utiliser le type « Terminal de paiement physique (TPE) ». La caisse pilote ce TPE via l'API locale Yavin.";
