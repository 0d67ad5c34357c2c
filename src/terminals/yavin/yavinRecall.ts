import type { Recall } from '../Recall';
import { YavinLocalApiService } from './YavinLocalApiService';

export const yavinRecall: Recall = {
  isRepeated: true,
  async find(id) {
    // The guest may still stand there, card in hand. What has ended can't be stopped, nor told.
    const { success } = await YavinLocalApiService.abort(
      YavinLocalApiService.getConfiguredHostFromRealm(),
      id,
    );
    return success ? 'notCharged' : 'unknown';
  },
  end: async () => {},
};
