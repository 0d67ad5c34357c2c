/** What an operator may choose as the icon of a payment mode. */
export const ICONES_DISPONIBLES = [
  { name: 'cash', library: 'ionicons', label: 'Espèces' },
  { name: 'credit-card', library: 'material', label: 'Carte de crédit' },
  { name: 'card-outline', library: 'ionicons', label: 'Carte' },
  { name: 'cash-outline', library: 'ionicons', label: 'Espèces (outline)' },
  { name: 'receipt', library: 'ionicons', label: 'Reçu' },
  { name: 'wallet', library: 'ionicons', label: 'Portefeuille' },
  { name: 'currency-exchange', library: 'material', label: 'Échange de devises' },
  { name: 'swap-horizontal', library: 'ionicons', label: 'Échange' },
  { name: 'payment', library: 'material', label: 'Paiement' },
  { name: 'checkmark-circle', library: 'ionicons', label: 'Validation' },
  { name: 'gift', library: 'ionicons', label: 'Cadeau' },
  { name: 'star', library: 'ionicons', label: 'Étoile' },
  { name: 'heart', library: 'ionicons', label: 'Cœur' },
  { name: 'diamond', library: 'materialdesign', label: 'Diamant' },
  { name: 'trophy', library: 'ionicons', label: 'Trophée' },
] as const;
