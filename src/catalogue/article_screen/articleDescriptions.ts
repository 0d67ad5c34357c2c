import { platform } from '../../platform/platform';

const keyOf = (articleId: string) => `@quillora_article_description_${articleId}`;

/** What is written about an article beside its record, which has no place for it. */
export const articleDescriptions = {
  read: async (articleId: string) => (await platform.keyValue.get(keyOf(articleId))) ?? '',

  async write(articleId: string, description: string): Promise<void> {
    if (description) await platform.keyValue.set(keyOf(articleId), description);
    else await platform.keyValue.remove(keyOf(articleId));
  },
};
