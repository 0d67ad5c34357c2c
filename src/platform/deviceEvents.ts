import { Emitter } from './Emitter';

/** Events of the whole register, by name. Whoever emits one exports its name. */
export const deviceEvents = new Emitter<Record<string, void>>();
