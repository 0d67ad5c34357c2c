/** The courses that were called to the kitchen, by their level as text. */
export type SuitesAppelees = Readonly<Record<string, unknown>>;
