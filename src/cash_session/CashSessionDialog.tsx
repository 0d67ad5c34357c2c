import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../i18n/useTranslation';
import { ConfirmationDialog } from '../ui/ConfirmationDialog';
import { Modal } from '../ui/Modal';
import { aDesEspecesNonComptees } from './aDesEspecesNonComptees';
import { CashSessionService } from './CashSessionService';
import { GestionSessionModal } from './GestionSessionModal';
import { OuvertureSessionScreen } from './OuvertureSessionScreen';

type Props = { visible: boolean; onClose: () => void };

/** What the cash-session tile opens: the open session, or the screen that opens one. */
export function CashSessionDialog({ visible, onClose }: Props) {
  return visible ? <OpenDialog onClose={onClose} /> : null;
}

function OpenDialog({ onClose }: Pick<Props, 'onClose'>) {
  const { t } = useTranslation();
  // Chosen once: a session that opens or closes in one dialog must not bring the other one up.
  const [hasSession] = useState(() => CashSessionService.getSessionOuverte() !== null);
  const [mayCount] = useState(() => hasSession || !aDesEspecesNonComptees());
  const isLeft = useRef(false);
  if (hasSession) return <GestionSessionModal visible onClose={onClose} />;
  if (!mayCount)
    return (
      <ConfirmationDialog
        visible
        title={t('cashSession.ouverture.titre')}
        message={t('cashSession.refus.commandeEnCours')}
        confirmText={t('common.ok')}
        showCancel={false}
        onClose={onClose}
      />
    );

  /** Once: who went away while the session was being opened may be looking at it by the time it is. */
  function leave(): void {
    if (!isLeft.current) onClose();
    isLeft.current = true;
  }

  return (
    <Modal visible keepsTyped onRequestClose={leave}>
      <View role="dialog" aria-modal aria-label={t('cashSession.ouverture.titre')} style={styles.window}>
        <OuvertureSessionScreen onSessionOuverte={leave} onAnnuler={leave} />
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({ window: { flex: 1, minHeight: 0 } });
