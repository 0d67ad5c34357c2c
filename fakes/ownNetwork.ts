const part = () => 1 + Math.floor(Math.random() * 250);

/** The beginning of addresses on this machine that nobody else is likely to use, such as "127.12.34". */
export const ownNetwork = (): string => `127.${part()}.${part()}`;

/** One such address, so that a machine can have the port that its kind always has. */
export const ownAddress = (): string => `${ownNetwork()}.${part()}`;
