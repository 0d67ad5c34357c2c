import { useEffect, useState } from 'react';
import { drawerCount } from '../cart/whenAtRest';
import { montantEnNombre, respectePasDevise } from '../data/money/roundToStep';
import type { ComptageCoupures } from './coupures';

type Saisie = { readonly valeur: string; readonly detail: ComptageCoupures | null };

const VIDE: Saisie = { valeur: '', detail: null };

/** What an operator enters for each of these currencies. Nothing entered is an amount of 0. */
export function useMontants(devises: readonly string[]) {
  const [saisies, setSaisies] = useState<Readonly<Record<string, Saisie>>>({});
  const saisieDe = (code: string) => saisies[code] ?? VIDE;
  const estSaisi = devises.some((code) => saisieDe(code).valeur !== '');
  useEffect(() => {
    drawerCount.set(estSaisi ? 'typed' : 'open');
    return () => drawerCount.set(null);
  }, [estSaisi]);
  const change = (code: string, part: Partial<Saisie>) =>
    setSaisies((latest) => ({ ...latest, [code]: { ...VIDE, ...latest[code], ...part } }));
  return {
    /** As a session is opened and closed with them. */
    comptages: Object.fromEntries(
      devises.map((code) => {
        const { valeur, detail } = saisieDe(code);
        return [code, { montant: montantEnNombre(valeur), detail }];
      }),
    ),
    estSaisi,
    sontPayables: devises.every((code) => respectePasDevise(saisieDe(code).valeur, code)),
    /** What `SaisieMontantDevise` needs for one of them. */
    saisir: (codeDevise: string) => ({
      codeDevise,
      ...saisieDe(codeDevise),
      onChangeValeur: (valeur: string) => change(codeDevise, { valeur }),
      onChangeDetail: (detail: ComptageCoupures | null) => change(codeDevise, { detail }),
    }),
  };
}
