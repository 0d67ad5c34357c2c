import type { Operator } from '../Operator';

/** What a manager fills in about an operator. */
export type OperatorForm = {
  readonly nom: string;
  readonly prenom: string;
  /** The new PIN. */
  readonly pin: string;
  /** Without a new PIN the operator keeps the one it has when the form is saved. Nobody is ever shown it. */
  readonly keepsPin: boolean;
  readonly groupeId: string;
  readonly actif: boolean;
};

export function operatorForm(operator: Operator | null): OperatorForm {
  return {
    nom: operator?.nom ?? '',
    prenom: operator?.prenom ?? '',
    pin: '',
    keepsPin: true,
    groupeId: operator?.groupeId || 'caissier',
    actif: operator?.actif ?? true,
  };
}
