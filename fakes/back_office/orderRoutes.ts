/*
 * Keeps two lists of orders, for the catalogue and for the profile, each with its own
 * acknowledgement. An order stays pending for the whole house until one device acknowledges its
 * id; fetching the list removes nothing. `remote-config` answers displays and registers from
 * different profiles, and with an empty object if there is none.
 */
import type { Routes } from './Exchange';

/** What the back office wants of its registers, and what they tell it of themselves. */
export const orderRoutes: Routes = {
  'GET resync-pending': ({ device: { house } }) => ({
    body: { pending: house.resyncs.map((request_id) => ({ request_id })) },
  }),
  'POST resync-ack': ({ device: { house }, body }) => {
    const done = body.requestIds as readonly string[];
    // Ids that aren't pending are ignored here, though the answer counts them.
    house.resyncs = house.resyncs.filter((id) => !done.includes(id));
    return { body: { acknowledged: done.length } };
  },
  'GET config-update-pending': ({ device: { house } }) => ({
    body: { pending: house.configUpdates.map((request_id) => ({ request_id })) },
  }),
  'POST config-update-ack': ({ device: { house }, body }) => {
    const done = body.requestIds as readonly string[];
    house.configUpdates = house.configUpdates.filter((id) => !done.includes(id));
    return { body: { acknowledged: done.length } };
  },
  'GET remote-config': ({ device: { house, claims } }) => ({
    body: (claims.device_type === 'afficheur' ? house.displayProfile : house.profile) ?? {},
  }),
  'POST deactivation-ack': () => ({ body: {} }),
  'POST declare-capabilities': () => ({ body: {} }),
};
