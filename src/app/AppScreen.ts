/** The screens that fill the window; exactly one is shown. */
export type AppScreen =
  | 'onboarding'
  | 'loadConfig'
  /** Only says why the register couldn't start. */
  | 'startFailed'
  | 'login'
  | 'main'
  | 'pairing'
  | 'customerDisplay';
