import { createContext } from 'react';

/** What Enter does in a text field that has no use of its own for it: it presses the main button of the dialog. */
export const SubmitContext = createContext<(() => void) | null>(null);
