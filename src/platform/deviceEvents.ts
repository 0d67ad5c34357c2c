import { Emitter } from './Emitter';

type DeviceEvent =
  | 'quillora-register-emptied'
  | 'quillora-remote-unpair'
  | 'quillora-bl-changed-wiped'
  | 'sorvakProgrammationSyncComplete';

/** Events of the whole register, by name. Whoever emits one exports its name. */
export const deviceEvents = new Emitter<Record<DeviceEvent, void>>();
