import { ConfigurationManagerService } from '../../data/ConfigurationManagerService';
import { saveRealmConfig } from '../../data/saveRealmConfig';
import { meaningOf } from '../../data/settings/meaningOf';
import { readSetting } from '../../data/settings/readSetting';
import { parseBooleanConfig } from '../parseBooleanConfig';
import { knownTpeModel } from '../TERMINAL_MODELS';
import { stripAndNormalizeHost } from '../yavin/stripAndNormalizeHost';

const KEYS = [
  'tpe_model',
  'tim_connection_mode',
  'tim_terminal_id',
  'tim_ip_address',
  'tim_port',
  'tim_tip_allowed',
  'tim_dcc_allowed',
  'nexi_ip_address',
  'nexi_port',
  'nexi_port_channel1',
  'nexi_workstation_id',
  'yavin_local_host',
] as const;

export type TpeSetting = (typeof KEYS)[number];
/** The terminal's settings as they stand on the page: text, just as typed. */
export type TpeForm = Record<TpeSetting, string>;

/** What is stored, with the usual values for the rest. */
export function readTpeForm(): TpeForm {
  const isOn = (cle: TpeSetting) =>
    String(parseBooleanConfig(ConfigurationManagerService.getConfiguration(cle)));
  return {
    ...(Object.fromEntries(KEYS.map((cle) => [cle, readSetting(cle)])) as TpeForm),
    tim_tip_allowed: isOn('tim_tip_allowed'),
    tim_dcc_allowed: isOn('tim_dcc_allowed'),
  };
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
export const filledIn = (form: TpeForm, cle: TpeSetting): string => form[cle] || meaningOf(cle, null);

/** What is stored for the chosen kind of terminal, or the text that says what is missing. */
export function settingsToSave(form: TpeForm) {
  const take = (...keys: readonly TpeSetting[]) => ({
    values: Object.fromEntries(keys.map((cle) => [cle, filledIn(form, cle)])) as Partial<TpeForm>,
  });
  switch (knownTpeModel(form.tpe_model)) {
    case 'yavin_local': {
      const yavin_local_host = stripAndNormalizeHost(form.yavin_local_host);
      if (!yavin_local_host) return { missing: 'settings.tpeSettings.errors.yavinHostRequired' } as const;
      return { values: { yavin_local_host } as Partial<TpeForm> };
    }
    case 'nexi_opi':
      if (!form.nexi_ip_address.trim())
        return { missing: 'settings.tpeSettings.errors.nexiIpRequired' } as const;
      return take('nexi_ip_address', 'nexi_port', 'nexi_port_channel1', 'nexi_workstation_id');
    case 'worldline_tim':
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
