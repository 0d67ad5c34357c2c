/** Something that another app on this machine is asked to do; Android calls it an intent. */
export type Activity = {
  readonly action: string;
  readonly data?: string;
  readonly extras?: Readonly<Record<string, string>>;
  readonly flags: number;
};

/** What the app came back with. */
export type ActivityResult = {
  readonly extras?: Readonly<Record<string, string>> | null;
  readonly data?: string | null;
};

/**
 * Brings the app to the front and resolves when it has finished. Fails when no app could be started; an
 * `AnswerLostError` says that one was, and that nobody knows what it did.
 */
export type StartActivity = (activity: Activity) => Promise<ActivityResult>;
