import type { Recall } from '../Recall';
import { YavinLocalApiService } from './YavinLocalApiService';

export const yavinRecall: Recall = {
  repeatsAt: YavinLocalApiService.getConfiguredHostFromRealm,
  async find(id, enough) {
    // The guest may still stand there, card in hand. What has ended can't be stopped, nor told.
    enough.onabort = () =>
      void YavinLocalApiService.abort(YavinLocalApiService.getConfiguredHostFromRealm(), id);
    return 'unknown';
  },
  end: async () => {},
};
