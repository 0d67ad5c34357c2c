/** The configuration profile that the back office gave this register. It can't be applied yet. */
export const SorvakRemoteConfigService = {
  /** Replaces what the former profile had set. */
  async applyAssignedRemoteConfigReplaceAll(): Promise<void> {},
};
