import { PASS_HEADER, TEXT_PATH } from './addresses';
import type { NextText } from './filesOver';

/** Asks at once, as a write does: the transaction that takes in a long document can't wait for its pieces. */
export function nextTextOver(pass: () => string): NextText {
  return (key) => {
    const request = new XMLHttpRequest();
    request.open('GET', TEXT_PATH + key, false);
    request.setRequestHeader(PASS_HEADER, pass());
    request.send();
    if (request.status === 204) return null;
    if (request.status === 200) return request.responseText;
    throw new Error(request.responseText);
  };
}
