/*
 * Offers a pill for each operator after a first one for everybody; the choice itself is held by
 * the parent and passed in as valeur.
 */
import { StyleSheet } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import type { Serveur } from './listerServeurs';
import { Pills } from './Pills';

type Props = { serveurs: readonly Serveur[]; valeur: string | null; onChange: (id: string | null) => void };

/** Lets the tables of one operator stand out. */
export function FloorPlanServerFilter({ serveurs, valeur, onChange }: Props) {
  const { t } = useTranslation();
  // With a single operator there is nothing to tell apart. The hook stands above this return
  // because React needs the same hooks on each render.
  if (serveurs.length < 2) return null;
  // The null id means no filter, which is what FloorPlanTable checks before it fades the tables of
  // others.
  const all = { id: null, nom: t('floorPlan.serverFilter.all') };
  return (
    <Pills
      label={t('floorPlan.serverFilter.label')}
      pills={[all, ...serveurs]}
      value={valeur}
      onChange={onChange}
      style={styles.filter}
    />
  );
}

// The rooms beside it are more important.
const styles = StyleSheet.create({ filter: { flexShrink: 1000, minWidth: 200 } });
