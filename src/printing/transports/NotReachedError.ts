/** No connection to the printer came about: it surely has printed nothing. */
export class NotReachedError extends Error {}
