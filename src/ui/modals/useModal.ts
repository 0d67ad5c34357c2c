/*
 * Hands out the dialogs' operations, and throws where no provider lies above.
 */
import { useContext } from 'react';
import { ModalContext, type Modals } from './ModalContext';

export function useModal(): Modals {
  const modals = useContext(ModalContext);
  if (!modals) throw new Error('useModal must be used within a ModalProvider');
  return modals;
}
