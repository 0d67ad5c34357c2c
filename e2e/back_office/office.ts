import { type Fault, startBackOffice } from '../../fakes/back_office/startBackOffice';
import { obey } from './AskedProcess';

/** A back office that asks its parent process about each request whether it survives it. */
export type OfficeOrder =
  | { readonly tell: 'address' | 'code' | 'sales' }
  | { readonly wipe: 'sales' }
  /** Null: it lives on. */
  | { readonly request: number; readonly fault: Extract<Fault, string> | null };

const [port, file] = process.argv.slice(2);
const office = await startBackOffice({ port: Number(port), file });
const waiting = new Map<number, (fault: Fault | null) => void>();
let requests = 0;

const die = () => process.kill(process.pid, 'SIGKILL');

office.fate = async (name) => {
  const request = ++requests;
  const decided = new Promise<Fault | null>((decide) => waiting.set(request, decide));
  process.send!({ news: { request, name } });
  const fault = await decided;
  if (fault === 'request lost') die();
  // What it takes of the request is on its disk by then.
  if (fault) setImmediate(die);
  return fault ?? undefined;
};

/** By ticket, whether it is cancelled; null as long as the register hasn't said that it has erased the former ones. */
function sales(): Record<string, boolean> | null {
  const { wiped, wipes } = office.house;
  if ([...wiped.values()].some((done) => done.sales < wipes.sales)) return null;
  const states = [...office.house.sales].map(([id, sale]) => {
    const { data } = sale as { data: { ticket: [{ annule: boolean | null }] } };
    return [id, Boolean(data.ticket[0].annule)];
  });
  return Object.fromEntries(states);
}

obey((order: OfficeOrder) => {
  if ('request' in order) return waiting.get(order.request)?.(order.fault);
  if ('wipe' in order) {
    office.house.sales.clear();
    office.house.wipes.sales++;
    return office.save();
  }
  if (order.tell === 'address') return office.address;
  return order.tell === 'sales' ? sales() : office.pairings.codeFor(office);
});
