import type { PrintedJob, StoredJob } from './MultiCaissePrintRelay';
import { printLists } from './printLists';

const QUEUE = '@quillora_print_relay_queue';
const PRINTED = '@quillora_print_relay_imprimes';

/** Where the jobs for and from other registers outlive a restart. */
export const MultiCaissePrintRelayStorage = {
  chargerFile: () => printLists.read<StoredJob>(QUEUE),
  sauverFile: (jobs: readonly StoredJob[]) => printLists.write(QUEUE, jobs),
  chargerImprimes: () => printLists.read<PrintedJob>(PRINTED),
  sauverImprimes: (jobs: readonly PrintedJob[]) => printLists.write(PRINTED, jobs),
};
