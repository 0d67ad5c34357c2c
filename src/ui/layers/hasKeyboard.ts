/** An on-screen keyboard must only come up when somebody touches a field; who has a mouse has a real one. */
export const hasKeyboard = () => globalThis.matchMedia?.('(any-pointer: fine)').matches ?? false;
