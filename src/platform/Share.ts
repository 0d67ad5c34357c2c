/** A file handed over to whatever the machine offers: another app, a mail, the downloads. */
export type SharedFile = {
  readonly title: string;
  readonly path: string;
  /** Goes along with it as text. */
  readonly message?: string;
};

/** Resolves when the file was taken or the choice closed; throws where there is nothing to share with. */
export type Share = (file: SharedFile) => Promise<void>;
