/** Who may delete the register's sales: the back office that gets them, or else whoever stands at the register. */
export const getResetSectionMode = (tier: unknown): 'bo' | 'local' =>
  tier === 'reporting' || tier === 'full' ? 'bo' : 'local';
