import type { Upgrade } from '../store/StoreConfiguration';

export type UpgradeStep = {
  /** Runs on files stored with a lower version than this. */
  readonly below: number;
  run(upgrade: Upgrade): void;
};

/** In the order in which they run. */
export const upgradeSteps: readonly UpgradeStep[] = [];
