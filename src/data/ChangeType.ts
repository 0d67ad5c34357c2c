type Thing = 'TICKET' | 'IMPRIMANTE' | 'ARTICLE' | 'FAMILLE' | 'USER' | 'CENTRE_PRODUCTION';

/** What `tellOthers` is told of, as frames between registers name it. An older or newer one may send others. */
export type ChangeType =
  `${Thing}_${'CREATED' | 'UPDATED' | 'DELETED'}` | 'TICKET_CANCELLED' | 'CONFIG_UPDATED';
