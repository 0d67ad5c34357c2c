/** What a button of a screen stands for. */
export const TYPE_BOUTON = { ARTICLE: 1, DOSSIER: 2 } as const;
