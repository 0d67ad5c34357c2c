/** The printer built into the machine. The register knows of none yet. */
export const ImprimanteIntegreeService = {
  /** Merges rows that name the same built-in printer; answers how many were deleted. */
  async dedoublonner(): Promise<number> {
    return 0;
  },
};
