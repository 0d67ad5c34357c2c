type Thing = 'TICKET' | 'IMPRIMANTE' | 'ARTICLE' | 'FAMILLE' | 'USER' | 'CENTRE_PRODUCTION';

/** What registers tell each other of, as their frames name it. An older or newer one may send others. */
export type ChangeType =
  `${Thing}_${'CREATED' | 'UPDATED' | 'DELETED'}` | 'TICKET_CANCELLED' | 'CONFIG_UPDATED';
