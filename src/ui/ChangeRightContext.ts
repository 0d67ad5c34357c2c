import { createContext } from 'react';

/**
 * Some pages are shown to operators who may create records there and not change them, or the other way round; and some
 * lead to an article, which takes a right of its own.
 */
export type Act = 'change' | 'create' | 'changeArticle';

/**
 * Whether the operator may still change what the page shows. The guard that let them in answers; asked before each
 * change, as the right may have been taken away since. Who doesn't say what it is asks for what is done there, which
 * `RightTo` names.
 */
export const ChangeRightContext = createContext<(act?: Act) => boolean>(() => true);
