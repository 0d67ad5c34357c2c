import type { PrintRequest } from './PrintRequest';
import type { MeshFrame } from './transport/MeshFrame';
import type { MultiCaisseLink } from './transport/MultiCaisseLink';

/** The prints that registers make for each other, as far as the links between them have to do with it. */
export type PrintRelay = {
  sendPrintRequest(request: PrintRequest): { readonly correlationId: number; readonly sent: boolean };
  /** Of the job that waits for its result; null when none does. */
  targetDeviceIdDuJob(correlationId: unknown): string | null;
  jobIdDuJob(correlationId: unknown): string | null;
  resolveAck(correlationId: unknown): void;
  onPeerAvailable(deviceId: string): void;
  onHubAvailable(): void;
  restaurer(): Promise<void>;
  handlePrintJob(frame: MeshFrame, link: Pick<MultiCaisseLink, 'send'>): Promise<void>;
  publishLocalPrinters(): void;
};
