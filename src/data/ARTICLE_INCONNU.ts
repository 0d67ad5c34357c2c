/**
 * The type of an article that another register has sold and that this one's catalogue doesn't have yet. It stands for it
 * until the real one is fetched, and is never sent to the back office.
 */
export const ARTICLE_INCONNU = 'inconnu';
