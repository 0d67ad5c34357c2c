import { avecDureeMinimale } from '../ui/avecDureeMinimale';

/** Stores something of the cash session, and lets the busy button be seen. */
export const visiblement = <V>(action: () => Promise<V>): Promise<V> => avecDureeMinimale(action, 400);
