import { messageOf } from '../../platform/messageOf';

/** Whether a request failed on its way: nobody knows whether it arrived. */
export const hadNoAnswer = (error: unknown) => /^Network request/.test(messageOf(error));
