/** Keeps the register running while another app is in front, and says so to its user. */
export interface MeshService {
  start(title: string, text: string): Promise<void>;
  stop(): Promise<void>;
}
