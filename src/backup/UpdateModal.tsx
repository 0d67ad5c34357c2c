import type { UpdateInfo } from './UpdateService';

type Props = { visible: boolean; onClose: () => void; updateInfo: UpdateInfo | null };

/** Offers a newer version and installs it. No version can be found yet. */
export function UpdateModal(_: Props) {
  return null;
}
