/** The screens that fill the window; exactly one is shown. */
export type AppScreen =
  | 'onboarding'
  /** The first-run screen of a register that couldn't start. */
  | 'startFailed'
  | 'login'
  | 'main'
  | 'pairing'
  | 'customerDisplay';
