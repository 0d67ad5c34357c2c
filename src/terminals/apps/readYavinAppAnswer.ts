import type { ActivityResult } from '../../platform/StartActivity';
import type { YavinAnswer } from '../yavin/YavinAnswer';

/** Where the app puts its answer differs from one version to the next. Null without one. */
function findAnswer({ extras, data }: ActivityResult): string | YavinAnswer | null {
  if (!extras || Object.keys(extras).length === 0) return data || null;
  return extras.response || extras.YAVIN_RESPONSE || extras.data || extras.result || extras;
}

/** Null when the app came back without a word; throws when what it said can't be read. */
export function readYavinAppAnswer(result: ActivityResult): YavinAnswer | null {
  const found = findAnswer(result);
  if (typeof found !== 'string') return found;
  let answer: unknown = JSON.parse(found);
  if (typeof answer === 'string') answer = JSON.parse(answer);
  if (answer && typeof answer === 'object') return answer;
  throw new SyntaxError('The answer is no object');
}
