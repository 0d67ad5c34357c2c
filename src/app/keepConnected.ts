import { RealmService } from '../data/RealmService';
import { platform } from '../platform/platform';

const PAUSE = 1000;

/** Finds a device or a database that was lost again, so that work goes on without a reload. Returns the function that ends it. */
export function keepConnected(): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const tryLater = () => {
    clearTimeout(timer);
    timer = setTimeout(() => RealmService.init().catch(tryLater), PAUSE);
  };
  const ends = [platform.connection.onLost(tryLater), RealmService.onCutOff(tryLater)];
  return () => {
    clearTimeout(timer);
    for (const end of ends) end();
  };
}
