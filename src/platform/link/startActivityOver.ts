import { AnswerLostError } from '../AnswerLostError';
import type { HttpClient } from '../HttpClient';
import type { ActivityResult, StartActivity } from '../StartActivity';
import { wasNeverSent } from '../wasNeverSent';

/** A PC has no such apps, but an installation can name the address of a program that stands for them. */
export function startActivityOver(http: HttpClient, address: string | undefined): StartActivity | null {
  if (!address) return null;
  return async (activity) => {
    const request = { method: 'POST', headers: { 'Content-Type': 'application/json' } };
    try {
      const body = JSON.stringify(activity);
      // Nobody pays for that long, and an app that never comes back would hold up the register for ever.
      const answer = await http.request({ ...request, url: address, body, silenceTimeout: 300_000 });
      if (answer.ok) return answer.json<ActivityResult | null>() ?? {};
    } catch (error) {
      throw wasNeverSent(error) ? error : new AnswerLostError((error as Error).message);
    }
    throw new Error(`No app takes "${activity.action}"`);
  };
}
