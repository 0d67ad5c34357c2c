import { RealmService } from '../data/RealmService';
import { platform } from '../platform/platform';

const PAUSE = 1000;

/** Finds a device that was lost again, so that work goes on without a reload. Returns the function that ends it. */
export function keepConnected(): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const tryLater = () => {
    clearTimeout(timer);
    timer = setTimeout(() => RealmService.init().catch(tryLater), PAUSE);
  };
  const end = platform.connection.onLost(tryLater);
  return () => {
    clearTimeout(timer);
    end();
  };
}
