/**
 * The type of an article that was sold, and that the catalogue doesn't have yet, or any more. It stands for it until the
 * real one is fetched, and is never sent to the back office.
 */
export const ARTICLE_INCONNU = 'inconnu';
