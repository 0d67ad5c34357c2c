import { createContext, type ReactNode } from 'react';

export type ModalEntry = {
  readonly visible: boolean;
  readonly content?: ReactNode | (() => ReactNode);
  readonly title?: string;
  /** The button under the content; there unless this is false. */
  readonly showCloseButton?: boolean;
};

export type Modals = {
  /** Shows the content under this id, in the place of what was shown under it before. */
  readonly showModal: (id: string, content?: ModalEntry['content'], options?: Partial<ModalEntry>) => void;
  readonly hideModal: (id: string) => void;
  readonly hideAllModals: () => void;
  readonly modals: ReadonlyMap<string, ModalEntry>;
};

export const ModalContext = createContext<Modals | null>(null);
