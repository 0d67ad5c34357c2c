/*
 * Shows the marker of one kind that an operator carries, and lets it be bound, replaced or
 * removed. The kind picks an entry of markerKinds, which supplies the texts, the reader and the
 * function that stores the id. Enrolling reads an id first and then takes the same bind step that
 * removal takes with null. An AbortController for the read ties the reader to the life of the
 * field.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { corners } from '../../ui/theme/corners';
import { kanitHeroLabelStyle } from '../../ui/theme/kanitHeroLabelStyle';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useChange } from '../../ui/useChange';
import type { Messages } from '../../ui/useMessageDialog';
import type { Operator } from '../Operator';
import { markerKinds } from './markerKinds';

type Props = {
  kind: keyof typeof markerKinds;
  operator: Operator;
  messages: Messages;
};

/** The card or the badge of an operator. A read that has begun ends when the field goes away. */
export function MarkerField({ kind, operator, messages }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { change } = useChange(messages);
  const [isReading, setIsReading] = useState(false);
  const reading = useRef<AbortController>(undefined);
  const marker = markerKinds[kind];
  // For a card idOf is 'nfcCardId', so this is operator.nfcCardId. It comes from the prop, so a
  // newly bound id shows once the parent passes a renewed operator.
  const boundId = operator[marker.idOf];

  // The ref is looked up when the cleanup runs, so the read aborted is the latest one and not the
  // one known at mounting. The empty list keeps a mere re-render from ending a read.
  useEffect(() => () => reading.current?.abort(), []);

  function bind(id: string | null, onDone?: () => void): void {
    const work = () => {
      // A falsy result becomes an exception, so that the work does not end normally when nothing
      // was bound.
      if (!marker.bind(operator.id, id)) throw new Error(`The operator ${operator.id} is gone`);
    };
    void change(work, {
      onDone,
      failure: t('users.errors.saveFailed'),
      log: 'Erreur lors de la sauvegarde:',
    });
  }

  async function enrol(): Promise<void> {
    const read = new AbortController();
    reading.current = read;
    setIsReading(true);
    const id = await marker.read(t(marker.approach), read.signal);
    // Once the field is gone, an id that still arrives must not be bound to the operator. The
    // local controller is asked, not the ref, as the ref stands for the latest read.
    if (read.signal.aborted) return;
    setIsReading(false);
    // No id ends the read without a change. A kind whose timedOut is null, such as the card, then
    // stays silent.
    if (!id) {
      if (marker.timedOut) messages.showError(t(marker.timedOut));
    } else bind(id, () => messages.showSuccess(t(marker.linked, { id })));
  }

  function askToRemove(): void {
    messages.showMessage({
      title: t(marker.removeTitle),
      message: t(marker.removeMessage),
      confirmText: t('common.delete'),
      confirmButtonStyle: 'destructive',
      // Null takes the marker away, and without onDone no success message follows.
      onConfirm: () => bind(null),
    });
  }

  return (
    <View style={styles.field}>
      <Text variant="bodySmall" style={kanitHeroLabelStyle}>
        {t(marker.label)}
      </Text>
      <View style={styles.row}>
        {boundId ? (
          <View style={[styles.id, { backgroundColor: colors.surfaceVariant }]}>
            <Icon name={marker.icon} size={20} color={colors.textSecondary} />
            <Text numberOfLines={1} style={styles.idText}>
              {boundId}
            </Text>
          </View>
        ) : null}
        <Button
          variant="surface"
          icon={boundId ? undefined : marker.icon}
          title={t(boundId ? marker.replace : marker.associate)}
          loading={isReading}
          onPress={enrol}
          style={styles.enrol}
        />
        {boundId ? <Button variant="danger" title={t('common.delete')} onPress={askToRemove} /> : null}
      </View>
      {isReading ? (
        <Text variant="bodySmall" role="status" color={colors.textSecondary}>
          {t(marker.approach)}
        </Text>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  field: { gap: spacing.sm },
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  // As wide with its spinner as with its title, or nearly so.
  enrol: { minWidth: 110 },
  id: {
    flexGrow: 1,
    flexShrink: 1,
    flexBasis: 240,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: 44,
    paddingHorizontal: spacing.snug,
    borderRadius: corners.control,
  },
  idText: { flexShrink: 1 },
});
