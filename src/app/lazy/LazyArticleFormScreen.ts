import { createLazyScreen } from './createLazyScreen';

/** Not in the menus: for whoever wants the form on a screen of its own. */
export const LazyArticleFormScreen = createLazyScreen(
  async () => (await import('../../catalogue/article_screen/ArticleFormScreen')).ArticleFormScreen,
  'articles.formScreen',
);
