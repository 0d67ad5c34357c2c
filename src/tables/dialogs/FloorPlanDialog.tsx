import { useTranslation } from '../../i18n/useTranslation';
import { NotYetDialog } from './NotYetDialog';

type Props = {
  visible: boolean;
  onClose: () => void;
  /** Called with the code of the table that was pressed. */
  onSelectTable: (code: string) => void;
};

/** Will show the rooms with their tables. */
export function FloorPlanDialog({ visible, onClose }: Props) {
  const { t } = useTranslation();
  return (
    <NotYetDialog
      visible={visible}
      onClose={onClose}
      title={t('floorPlan.railAction')}
      icon="grid-outline"
      text={t('notYet.floorPlan')}
    />
  );
}
