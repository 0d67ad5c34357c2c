import { oneOf } from '../store/conditions';
import type { ObjectStore } from '../store/ObjectStore';
import type { NewRecord } from '../store/Stored';

/** Adds these modes, unless the register has one of their types already. */
export function seedModes(realm: ObjectStore, modes: readonly NewRecord<'ModePaiement'>[]): void {
  const types = modes.map((mode) => mode.type);
  if (
    realm
      .all('ModePaiement')
      .where({ type: oneOf(types) })
      .exists()
  )
    return;
  realm.write(() => {
    for (const mode of modes) realm.create('ModePaiement', mode);
  });
}
