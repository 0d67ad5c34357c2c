/**
 * Stands in the record of an operator whose PIN arrived but couldn't be read. Nobody can type it, whereas an
 * operator without any PIN would log in with a tap.
 */
export const UNREADABLE_PIN = 'illisible';
