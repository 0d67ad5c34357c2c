/*
 * Connects the keypad to the ticket store, from which it selects the typed text itself. A tap goes
 * up through `onKey`, and whatever that changes in `numericInput` comes back through the selector,
 * not through the parent.
 */
import { useTicketSelector } from '../cart/useTicketSelector';
import { useTranslation } from '../i18n/useTranslation';
import { useWindow } from '../ui/useWindow';
import { NumericPad, type TouchePave } from './NumericPad';

/**
 * `visible`, `isTight` and `onToggle` travel on unread in `folding`, as would any prop added here
 * and not taken out in the signature.
 */
type Props = {
  visible: boolean;
  isTight: boolean;
  onToggle: () => void;
  tableManagementEnabled: boolean;
  onKey: (touche: TouchePave) => void;
};

/** The keypad with what stands on it: typing draws nothing else of the panel. */
export function PanelKeypad({ tableManagementEnabled, onKey, ...folding }: Props) {
  const { t } = useTranslation();
  const { isSmallTablet } = useWindow();
  return (
    <NumericPad
      {...folding}
      numericInput={useTicketSelector(({ numericInput }) => numericInput)}
      onNumericInput={onKey}
      placeholder={t(
        tableManagementEnabled
          ? 'ticket.panel.numpadPlaceholderFull'
          : 'ticket.panel.numpadPlaceholderSimple',
      )}
      isSmallTablet={isSmallTablet}
    />
  );
}
