/** What a profile of the back office sets, by the settings' names. */
export type ProfileValues = Readonly<Record<string, unknown>>;
