/*
 * Connects this register's print services to the hooks of `localPrints` as soon as the module is
 * loaded; it exports nothing and is imported for that effect alone. Jobs of the kind "production"
 * that carry a context are turned into slips for the slip modules, and the outcome is carried back
 * to the jobs or to `slipQueue`.
 */
import { localPrints } from '../mesh/relay/localPrints';
import { PrintRelayService } from './PrintRelayService';
import { forgetSlip } from './slips/forgetSlip';
import type { SlipContext } from './slips/SlipContext';
import { slipQueue } from './slips/slipQueue';
import { wantedSince } from './slips/wantedSince';
import { withoutTakenOff } from './slips/withoutTakenOff';

localPrints.print = PrintRelayService.handleIncomingPrintJob;
localPrints.renew = (jobs) => {
  const slips = jobs.flatMap((job) => {
    if (job.kind !== 'production' || !job.contexte) return [];
    const { imprimanteId, content } = job.message;
    const contexte = job.contexte as SlipContext;
    return [
      { job, creeLe: job.creeLe, contexte, imprimanteId: String(imprimanteId), content: String(content) },
    ];
  });
  // Both collections are keyed by the job object itself. A job that is in `known` but not in
  // `kept` was a slip that has been dropped; one that is in neither was no slip and stays in the
  // list.
  const kept = new Map(withoutTakenOff(slips).map((slip) => [slip.job, slip]));
  const known = new Set(slips.map(({ job }) => job));
  return jobs.flatMap((job) => {
    const slip = kept.get(job);
    if (!slip) return known.has(job) ? [] : [job];
    const { content, contexte } = slip;
    // The same context object means that nothing changed, so the job itself goes on; otherwise a
    // copy takes the new context and content, and the job that was passed in stays as it was.
    return contexte === job.contexte ? [job] : [{ ...job, contexte, message: { ...job.message, content } }];
  });
};
localPrints.wantedSince = (job, jobs) => {
  const slips = jobs.flatMap(({ creeLe, contexte }) =>
    contexte ? [{ creeLe, contexte: contexte as SlipContext }] : [],
  );
  return job.contexte ? wantedSince({ ...job, contexte: job.contexte as SlipContext }, slips) : job.creeLe;
};
localPrints.printed = ({ kind, contexte, creeLe }) => {
  if (kind === 'production' && contexte) slipQueue.cameOut({ contexte: contexte as SlipContext, creeLe });
};
localPrints.giveUp = ({ kind, contexte, message }, why) => {
  if (kind !== 'production' || !contexte) return;
  const slip = contexte as SlipContext & { readonly imprimante?: string | null };
  void forgetSlip(slip);
  const { imprimanteId } = message;
  slipQueue.lostElsewhere(
    { imprimanteId: String(imprimanteId), imprimante: slip.imprimante ?? '?', contexte: slip },
    why,
  );
};
