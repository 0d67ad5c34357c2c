export type UpdateInfo =
  | { readonly available: false; readonly error?: string }
  | {
      readonly available: true;
      readonly version: string;
      readonly minVersion: string | null;
      readonly mandatory: boolean;
      /** The operator is told without asking. */
      readonly shouldAutoNotify: boolean;
      readonly downloadUrl: string;
      readonly description: string;
      readonly sha256: string;
    };

/** Newer versions of the register. Nothing offers any yet. */
export const UpdateService = {
  async checkForUpdate(): Promise<UpdateInfo> {
    return { available: false };
  },
};
