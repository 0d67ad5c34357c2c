import { Emitter } from '../platform/Emitter';

/** Something that no slip tells the kitchen: somebody has to go and say it. */
export type KitchenNotice = {
  /** It waits there and can't be called any more, or it was taken off and is being made. */
  readonly why: 'neverCalled' | 'takenOff';
  /** Dishes, such as "1x SOUPE", or courses. */
  readonly what: readonly string[];
  /** The order, as `nameOfOrder` has it. */
  readonly order: string;
  /** Each table leaves one where courses are called by voice: it goes by itself. */
  readonly isRoutine?: boolean;
};

const events = new Emitter<{ notice: KitchenNotice }>();

/** Returns the function that ends it. */
export const onKitchenNotice = (listener: (notice: KitchenNotice) => void) => events.on('notice', listener);

/** Has the operator told. Nothing is said when there is nothing to tell. */
export function askToTellKitchen(notice: KitchenNotice): void {
  if (notice.what.length > 0) events.emit('notice', notice);
}
