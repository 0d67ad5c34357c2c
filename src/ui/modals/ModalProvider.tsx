/*
 * Holds a map from id to entry and draws one `Dialog` for each entry after the children, in the
 * order of the map. Screens change the map through the context, and a dialog that closes itself
 * takes the same way, `hideModal`. The context's value includes the map, so whoever uses it is
 * rendered again at each change, while the operations stay the same functions.
 */
import { type ReactNode, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../Button';
import { Dialog } from '../Dialog';
import { Text } from '../Text';
import { ModalContext, type ModalEntry } from './ModalContext';

/** Keeps simple dialogs by id, so that any screen below can show one and any other can hide it. */
export function ModalProvider({ children }: { children: ReactNode }) {
  const { t } = useTranslation();
  const [modals, setModals] = useState<ReadonlyMap<string, ModalEntry>>(new Map());

  // Each operation sets a new map, as React would take the same one, changed in place, for no
  // change.
  const operations = useMemo(() => {
    const hideModal = (id: string) =>
      setModals((current) => new Map([...current].filter(([other]) => other !== id)));
    return {
      // The options come last and may overrule `visible` and `content`. Nothing is merged with an
      // older entry: a title that isn't given again is lost. Setting a known id keeps its place in
      // the map.
      showModal: (id: string, content?: ModalEntry['content'], options?: Partial<ModalEntry>) =>
        setModals((current) => new Map(current).set(id, { visible: true, content, ...options })),
      hideModal,
      hideAllModals: () => setModals(new Map()),
    };
  }, []);

  const host = useMemo(() => ({ modals, ...operations }), [modals, operations]);
  return (
    <ModalContext value={host}>
      {children}
      {[...modals].map(([id, { visible, content, title, showCloseButton = true }]) => {
        // The entry is removed, not just made invisible, so state inside the content is lost.
        const hide = () => operations.hideModal(id);
        // The entry's `showCloseButton` decides about the button in `actions`; the dialog's own
        // property of that name depends only on the title. Content that is null or undefined gives
        // way to the text for no content.
        return (
          <Dialog
            key={id}
            visible={visible}
            onClose={hide}
            title={title}
            width={Number.POSITIVE_INFINITY}
            showCloseButton={title !== undefined}
            actions={
              showCloseButton ? (
                <Button title={t('common.close')} onPress={hide} style={styles.close} />
              ) : undefined
            }
          >
            <View style={styles.content}>
              {(typeof content === 'function' ? content() : content) ?? (
                <Text style={styles.nothing}>{t('common.noContent')}</Text>
              )}
            </View>
          </Dialog>
        );
      })}
    </ModalContext>
  );
}

const styles = StyleSheet.create({
  content: { minHeight: 100, paddingTop: 20, justifyContent: 'center' },
  nothing: { textAlign: 'center' },
  close: { flex: 1 },
});
