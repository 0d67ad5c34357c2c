import { loadRealmConfig } from '../../data/loadRealmConfig';
import { saveRealmConfig } from '../../data/saveRealmConfig';
import { parseBooleanConfig } from '../parseBooleanConfig';
import { stripAndNormalizeHost } from '../yavin/stripAndNormalizeHost';

const DEFAULTS = {
  tpe_model: 'worldline_tim',
  tim_connection_mode: 'broadcast',
  tim_terminal_id: '',
  tim_ip_address: '',
  tim_port: '7784',
  tim_tip_allowed: 'false',
  tim_dcc_allowed: 'false',
  nexi_ip_address: '',
  nexi_port: '4100',
  nexi_port_channel1: '4102',
  nexi_workstation_id: 'POS1',
  yavin_local_host: '',
};

/** The terminal's settings as they stand on the page: text, just as typed. */
export type TpeForm = typeof DEFAULTS;
export type TpeSetting = keyof TpeForm;

const KEYS = Object.keys(DEFAULTS) as TpeSetting[];

/** What is stored, with the usual values for the rest. */
export function readTpeForm(): TpeForm {
  try {
    const form = Object.fromEntries(
      KEYS.map((cle) => [cle, loadRealmConfig(cle) || DEFAULTS[cle]]),
    ) as TpeForm;
    return {
      ...form,
      tim_tip_allowed: String(parseBooleanConfig(form.tim_tip_allowed)),
      tim_dcc_allowed: String(parseBooleanConfig(form.tim_dcc_allowed)),
    };
  } catch (error) {
    console.error('Erreur chargement paramètres TPE:', error);
    return DEFAULTS;
  }
}

/** Tries each of them, whatever becomes of the others, and fails if one did. */
export function saveTpeSettings(values: Partial<TpeForm>): void {
  const errors: unknown[] = [];
  for (const [cle, valeur] of Object.entries(values) as [TpeSetting, string][])
    try {
      saveRealmConfig(cle, valeur);
    } catch (error) {
      console.error(`Erreur sauvegarde ${cle}:`, error);
      errors.push(error);
    }
  // Of a device that went away the first may have been stored all the same, but not the last.
  if (errors.length > 0) throw errors.at(-1);
}

/** The field's text, or the usual value of an empty one. */
export const filledIn = (form: TpeForm, cle: TpeSetting): string => form[cle] || DEFAULTS[cle];

/** What is stored for the chosen kind of terminal, or the text that says what is missing. */
export function settingsToSave(form: TpeForm) {
  const take = (...keys: readonly TpeSetting[]) => ({
    values: Object.fromEntries(keys.map((cle) => [cle, filledIn(form, cle)])) as Partial<TpeForm>,
  });
  switch (form.tpe_model) {
    case 'yavin_local': {
      const yavin_local_host = stripAndNormalizeHost(form.yavin_local_host);
      if (!yavin_local_host) return { missing: 'settings.tpeSettings.errors.yavinHostRequired' } as const;
      return { values: { yavin_local_host } as Partial<TpeForm> };
    }
    case 'nexi_opi':
      if (!form.nexi_ip_address.trim())
        return { missing: 'settings.tpeSettings.errors.nexiIpRequired' } as const;
      return take('nexi_ip_address', 'nexi_port', 'nexi_port_channel1', 'nexi_workstation_id');
    default:
      if (form.tim_connection_mode === 'broadcast' && !form.tim_terminal_id.trim())
        return { missing: 'settings.tpeSettings.errors.broadcastRequiresTid' } as const;
      if (form.tim_connection_mode === 'fixedIp' && !form.tim_ip_address.trim())
        return { missing: 'settings.tpeSettings.errors.fixedIpRequiresIp' } as const;
      return take(
        'tim_connection_mode',
        'tim_terminal_id',
        'tim_ip_address',
        'tim_port',
        'tim_tip_allowed',
        'tim_dcc_allowed',
      );
  }
}
