import { AnswerLostError } from '../AnswerLostError';
import type { HttpAnswer, HttpClient } from '../HttpClient';
import type { StartActivity } from '../StartActivity';
import { wasNeverSent } from '../wasNeverSent';

/** A PC has no such apps, but an installation can name the address of a program that stands for them. */
export function startActivityOver(http: HttpClient, address: string | undefined): StartActivity | null {
  if (!address) return null;
  return async (activity) => {
    const request = { method: 'POST', headers: { 'Content-Type': 'application/json' } };
    let answer: HttpAnswer;
    try {
      // The operator may take any time in the app.
      const body = JSON.stringify(activity);
      answer = await http.request({ ...request, url: address, body, silenceTimeout: 0 });
    } catch (error) {
      throw wasNeverSent(error) ? error : new AnswerLostError((error as Error).message);
    }
    if (!answer.ok) throw new Error(`No app takes "${activity.action}"`);
    return answer.json();
  };
}
