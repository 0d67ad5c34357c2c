/** The screens that fill the window; exactly one is shown. */
export type AppScreen = 'onboarding' | 'login' | 'main' | 'pairing' | 'customerDisplay';
