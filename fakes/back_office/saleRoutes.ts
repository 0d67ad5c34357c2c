/*
 * Takes sales from registers and tells them when to erase theirs. The house counts its wipes, and
 * each device has a record of those it carried out; while the record lags behind, `take` refuses
 * its sales until `wipe-ack` brings it up to date.
 */
import type { Answer, Device, Exchange, Routes } from './Exchange';

type Sale = { readonly client_ticket_id: string; readonly payload: object };

const wipedBy = ({ house, claims }: Device) => house.wiped.get(String(claims.device_id))!;

function isWipePending(device: Device): boolean {
  const { wipes } = device.house;
  const done = wipedBy(device);
  // With the house at 2 sales wipes and the device at 1, one is pending.
  return wipes.sales > done.sales || wipes.full > done.full;
}

function take({ device, isHalf }: Exchange, sales: readonly Sale[]): Answer {
  if (isWipePending(device)) return { status: 409, body: { code: 'wipe_pending' } };
  const taken = isHalf ? sales.slice(0, sales.length / 2) : sales;
  // A ticket that is sent again replaces the earlier one, so a repeated push doesn't double it.
  for (const { client_ticket_id, payload } of taken) device.house.sales.set(client_ticket_id, payload);
  return { body: { accepted: taken.length } };
}

/** What was sold, and the orders to forget it. */
export const saleRoutes: Routes = {
  'POST sales/push': (exchange) => take(exchange, [exchange.body as unknown as Sale]),
  'POST sales/push-batch': (exchange) => take(exchange, exchange.body.items as readonly Sale[]),
  'GET wipe-pending': ({ device }) => ({
    body: {
      sales_wipe_epoch: device.house.wipes.sales,
      full_reset_epoch: device.house.wipes.full,
      sales_wipe_epoch_applied: wipedBy(device).sales,
      full_reset_epoch_applied: wipedBy(device).full,
    },
  }),
  'POST wipe-ack': ({ device: { house, claims }, body }) => {
    const done = { sales: Number(body.sales_wipe_epoch), full: Number(body.full_reset_epoch) };
    house.wiped.set(String(claims.device_id), done);
    return { body: {} };
  },
};
