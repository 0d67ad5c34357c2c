import { ConfigurationManagerService } from '../../data/ConfigurationManagerService';

/** Milliseconds until a success card closes itself. */
export function readFinalizeDelay(): number {
  const seconds = Number.parseInt(
    ConfigurationManagerService.getConfiguration('auto_finalize_delay') ?? '',
    10,
  );
  return (seconds || 3) * 1000;
}
