export const CLE_MULTICAISSE_ACTIVE = 'multicaisse_enabled';
export const CLE_MULTICAISSE_CONCENTRATEUR = 'multicaisse_server_ip';

/** What the back office decides: whether the register works with others, and whom it dials by address. */
export type ConfigurationBo = { readonly enabled: boolean; readonly serverIp: string | null };

type Cle = typeof CLE_MULTICAISSE_ACTIVE | typeof CLE_MULTICAISSE_CONCENTRATEUR;

export function lireConfigurationBo(read: (cle: Cle) => unknown): ConfigurationBo {
  const active = read(CLE_MULTICAISSE_ACTIVE);
  const address = read(CLE_MULTICAISSE_CONCENTRATEUR);
  return {
    enabled: active === true || active === 'true',
    serverIp: (typeof address === 'string' && address.trim()) || null,
  };
}

/** The same decision from the values of a profile that the back office has assigned. */
export function valeursRemoteConfigVersConfigurationBo(
  values: Readonly<Record<string, unknown>> | null | undefined,
): ConfigurationBo {
  return lireConfigurationBo((cle) => values?.[cle]);
}

export type EtatMultiCaisseBo = 'actif' | 'desactive' | 'indisponible';

export function deduireEtatMultiCaisseBo(state: {
  readonly enabled: boolean;
  readonly autorise: boolean;
}): EtatMultiCaisseBo {
  if (!state.autorise) return 'indisponible';
  return state.enabled ? 'actif' : 'desactive';
}
