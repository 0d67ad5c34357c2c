/** What tells an order that isn't paid yet from every other ticket. */
export const EN_ATTENTE = { codecaisse: 0, termine: 0 } as const;
