/*
 * Draws one article as a row with a checkbox, its name and its price. An article that is placed
 * already gets a hint and can't be pressed.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Text } from '../../ui/Text';
import { CheckRow } from '../CheckRow';

/**
 * The list computes positions from it instead of measuring: row 10 starts at 640.
 */
export const ROW_HEIGHT = 64;

type Props = {
  id: string;
  libelle: string;
  /**
   * Formatted by the list, or its words for a free price.
   */
  prix: string;
  isChecked: boolean;
  /** Has a button on the screen already. */
  isPlaced: boolean;
  /**
   * Gets the id, so one function serves all rows.
   */
  onToggle: (id: string) => void;
};

export const PlaceableArticle = memo(function PlaceableArticle(props: Props) {
  const { id, libelle, prix, isChecked, isPlaced, onToggle } = props;
  const { t } = useTranslation();
  return (
    <View style={styles.row}>
      <CheckRow
        label={libelle}
        hint={isPlaced ? t('modals.addArticle.articles.alreadyOnScreen') : undefined}
        isChecked={isChecked}
        disabled={isPlaced}
        onPress={() => onToggle(id)}
        trailing={<Text>{prix}</Text>}
      />
    </View>
  );
});

/**
 * Cuts off what is too high, as a taller row would no longer match the computed positions.
 */
const styles = StyleSheet.create({ row: { height: ROW_HEIGHT, overflow: 'hidden' } });
