/*
 * Shows the payment dialog for the cart or for one part of a split bill, and hands the operator's
 * taps to a single Encaissement object that lives as long as the dialog is open. Paid and
 * remaining amounts come from usePaiement; on each render lireSaisie combines them with the chosen
 * mode and the typed amount into what a tap on the pay button would take. The typed amount and the
 * choice of tip sit in encaissement.etat and go when the dialog closes, while payments stay with
 * the cart. The request has to be on the Encaissement before it is opened, which the order of the
 * two layout effects ensures.
 */
import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { cartOperation } from '../../cart/operation/cartOperation';
import { useCartOperationRunning } from '../../cart/operation/useCartOperationRunning';
import { hasDoubtfulPayment } from '../../cart/paiements/hasUnstoredMoney';
import { usePaiement } from '../../cart/paiements/usePaiement';
import { useTicketState } from '../../cart/useTicketState';
import { formatMontant } from '../../data/money/formatMontant';
import { getDeviseActive } from '../../data/money/getDeviseActive';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { AuthService } from '../../operators/AuthService';
import { takesTips } from '../../terminals/cardPaymentWay';
import { Button } from '../../ui/Button';
import { IconButton } from '../../ui/IconButton';
import { Modal } from '../../ui/Modal';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useToast } from '../../ui/toasts/useToast';
import { useValeurPartagee } from '../../ui/useValeurPartagee';
import { useWindow } from '../../ui/useWindow';
import { CardDialogs } from '../card/CardDialogs';
import { useTerminals } from '../card/useTerminals';
import { CoursesToCall } from '../courses/CoursesToCall';
import { CurrencyConversionService } from '../currency/CurrencyConversionService';
import { AmountInputModal } from './AmountInputModal';
import { type Demande, Encaissement } from './Encaissement';
import { estRegle } from './estRegle';
import { lireSaisie, peutServir } from './lireSaisie';
import { modesProposes } from './modesProposes';
import { PaymentsList } from './PaymentsList';
import { PaymentsListModal } from './PaymentsListModal';
import { AmountReceived } from './parts/AmountReceived';
import { Excess } from './parts/Excess';
import { Footer } from './parts/Footer';
import { ModeTiles } from './parts/ModeTiles';
import { PayButton } from './parts/PayButton';
import { TicketSummary } from './parts/TicketSummary';
import { paymentDialog } from './paymentDialog';

/**
 * The omitted members are not the caller's business: the dialog fills in the toasts and terminals
 * itself, and onClose is declared again below with its own meaning.
 */
type Props = Omit<Demande, 'showError' | 'showInfo' | 'terminals' | 'onClose'> & {
  /**
   * False unmounts the dialog rather than hiding it, so its state is dropped.
   */
  visible: boolean;
  /** The operator wants to go back. What was paid stays with the cart. */
  onClose: () => void;
  /** Opens the dialog that splits the bill. */
  onSeparer?: (() => void) | undefined;
};

/**
 * Takes the money for the cart, or for one part of a split bill. Whoever opens it for the cart sets the payments'
 * total first.
 */
export function EncaissementModal({ visible, ...opening }: Props) {
  // Each opening starts with what remains, and with change rather than a tip.
  return visible ? <OpenEncaissement {...opening} /> : null;
}

/**
 * Mounted for one opening at a time. Its state, its refs and its Encaissement therefore start
 * fresh whenever the dialog is shown again.
 */
function OpenEncaissement({ onClose, onSeparer, ...request }: Omit<Props, 'visible'>) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { isWide } = useWindow();
  const { showError, showInfo } = useToast();
  const terminals = useTerminals();
  // The initializer runs once per mount, so renders share one object. Its select, enter,
  // keepAsTip, remove and pay are passed on below as bare functions, so they have to work without
  // a receiver.
  const [encaissement] = useState(() => new Encaissement());
  // Has no dependency list on purpose: it runs after every render, so a payment that takes a while
  // finds the latest request, terminals and callbacks. Being a layout effect, it is done before
  // the operator can tap what was just drawn.
  useLayoutEffect(() => {
    encaissement.demande = { ...request, terminals, showError, showInfo, onClose };
  });
  // Must stay below the effect above: effects run in the order they are declared, and open needs
  // the request. Whatever open returns is handed to React as the cleanup.
  useLayoutEffect(() => encaissement.open(), [encaissement]);

  const cart = useTicketState();
  const payments = usePaiement();
  const modes = useRemembered(modesProposes);
  const { saisi, enPourboire } = useValeurPartagee(encaissement.etat);
  // True while a cart operation runs. It locks the ways out and the buttons that would start
  // something else.
  const isBusy = useCartOperationRunning();
  // One value for both inner dialogs, so they can't be open together.
  const [shown, setShown] = useState<'amount' | 'payments' | null>(null);
  const hide = () => setShown(null);

  const isPart = Boolean(request.separationContext);
  // An effect event, so the operator listener below can be registered once and still see the
  // current isBusy and onClose. For a part whose payment has an uncertain outcome, closing waits
  // until goOnceKnown has settled it; the cart closes at once, since its payments stay with it.
  const leave = useEffectEvent(() => {
    if (isBusy) return;
    if (isPart && hasDoubtfulPayment()) void encaissement.goOnceKnown(onClose);
    else onClose();
  });
  // Answers whether the dialog made way. It asks cartOperation directly, because isBusy is only as
  // recent as the last render and an operation may have begun since.
  const leaveForMore = useEffectEvent(() => {
    if (cartOperation.isRunning()) return false;
    onClose();
    return true;
  });
  // Registers the dialog for the cart only; a part of a bill never makes way like this. The
  // dependency is the boolean and not the request, which is a new object on each render and would
  // register it again every time.
  useEffect(() => (isPart ? undefined : paymentDialog.show(() => leaveForMore())), [isPart]);
  // Who takes over begins where the cart is, and not in the middle of somebody else's payment.
  useEffect(() => AuthService.onChange(() => leave()), []);

  // These amounts belong to the payments, whose total the opener has set. The total read from the
  // cart or part below is used for the summary.
  const { montantTotal, montantRestant, montantPaye, paiements } = payments;
  const { separationContext: part, currentPendingTicketId } = request;
  // A part brings its own items, total and tax; without one the cart's are shown. A missing
  // discount counts as 0.
  const { items, total, tax, montantRemise = 0 } = part ?? cart;
  // A negative total, such as -15, means that money goes out: other titles, no amount received, no
  // splitting of the bill.
  const isRefund = montantTotal < 0;
  // May be missing, when no mode can be chosen. Then there is no entry either, and the pay button
  // is left out.
  const mode = encaissement.mode();
  // A typed amount counts only for the mode it was typed for. After typing 30 for euros, switching
  // to francs passes null, so the 30 is not mistaken for francs.
  const saisie = mode && lireSaisie(mode, payments, saisi?.modeId === mode.id ? saisi.montant : null);
  const conversion = saisie?.conversion;
  // Attached in the narrow layout only. In the wide one it stays null, and the scrolling below
  // does nothing.
  const phoneColumn = useRef<ScrollView>(null);
  // With 32.40 to pay and 50 entered the excess is 17.60. As a boolean it triggers the scroll when
  // an excess appears, and not again each time its amount changes.
  const hasExcess = (saisie?.excedent ?? 0) > 0;
  // On a phone it comes below what is in view: nobody would choose between change and tip.
  useEffect(() => {
    if (hasExcess) phoneColumn.current?.scrollToEnd({ animated: false });
  }, [hasExcess]);
  const count = t('modals.encaissement.labels.paymentCount', { count: paiements.length });

  const section = (title: string) => (
    <Text role="heading" variant="title" style={styles.heading}>
      {title}
    </Text>
  );

  // Built once and placed in either layout, so wide and narrow screens can't drift apart. The
  // exchange rate appears when the chosen mode involves a conversion.
  const choice = (
    <>
      {section(t('modals.encaissement.sections.paymentModes'))}
      <ModeTiles
        modes={modes}
        selectedId={mode?.id}
        canServe={(other) => peutServir(other, payments)}
        onSelect={encaissement.select}
      />
      {conversion ? (
        <>
          {section(t('modals.encaissement.sections.conversion'))}
          <Text>
            {`${t('modals.encaissement.labels.exchangeRate')} ${t(
              'modals.encaissement.labels.exchangeRateDisplay',
              {
                devise: conversion.devise.symbole,
                rate: conversion.tauxChange.toFixed(4),
                currency: getDeviseActive().symbole,
              },
            )}`}
          </Text>
        </>
      ) : null}
    </>
  );
  // Left out for refunds and when no mode is chosen. For a card terminal that takes no tips onType
  // is undefined, so the keypad can't be opened to change the amount.
  const amount =
    saisie && !isRefund ? (
      <>
        {section(t('modals.encaissement.sections.amountReceived'))}
        <AmountReceived
          saisie={saisie}
          montantRestant={montantRestant}
          onType={saisie.carte && !takesTips(saisie.carte) ? undefined : () => setShown('amount')}
          onEnter={encaissement.enter}
        />
        <Excess saisie={saisie} enPourboire={enPourboire} onChoose={encaissement.keepAsTip} />
      </>
    ) : null;

  // Escape and the close button both go through leave, so neither works during a running
  // operation. Splitting is offered for a stored order of the cart that has no payments yet and is
  // no refund. Once everything is settled, the pay button reads as finalizing, shows the whole
  // total and stays enabled even if the selected mode could no longer serve, because no more money
  // is to be taken.
  return (
    <Modal visible onRequestClose={() => leave()}>
      <View
        role="dialog"
        aria-modal
        aria-label={t(`modals.encaissement.${isRefund ? 'titleRefund' : 'titlePayment'}`)}
        style={[styles.window, { backgroundColor: colors.background }]}
      >
        <View style={[styles.header, { backgroundColor: colors.surface, borderColor: colors.borderLight }]}>
          <Text role="heading" variant="h4" style={styles.grows}>
            {t(`modals.encaissement.${isRefund ? 'titleRefund' : 'titlePayment'}`)}
          </Text>
          <IconButton icon="close" label={t('common.close')} disabled={isBusy} onPress={() => leave()} />
        </View>
        <CoursesToCall part={part} />
        {isWide ? (
          <View style={styles.columns}>
            <View style={[styles.summary, { backgroundColor: colors.surface }]}>
              {section(t('modals.encaissement.sections.ticketSummary'))}
              <TicketSummary items={items} total={total} tax={tax} montantRemise={montantRemise} />
            </View>
            <View style={styles.column}>
              <ScrollView contentContainerStyle={styles.content}>{choice}</ScrollView>
            </View>
            <View style={styles.column}>
              <ScrollView contentContainerStyle={styles.content}>
                {amount}
                {paiements.length > 0 ? (
                  <>
                    {section(count)}
                    <PaymentsList
                      scrollable={false}
                      paiements={paiements}
                      onRemovePaiement={encaissement.remove}
                    />
                  </>
                ) : null}
              </ScrollView>
            </View>
          </View>
        ) : (
          <ScrollView ref={phoneColumn} style={styles.grows} contentContainerStyle={styles.content}>
            {choice}
            {amount}
            {paiements.length > 0 ? (
              <Button
                variant="surface"
                icon="card-outline"
                title={`${count} · ${formatMontant(montantPaye, { position: 'prefixe' })}`}
                onPress={() => setShown('payments')}
              />
            ) : null}
          </ScrollView>
        )}
        <Footer paiements={payments} totalEtranger={conversion?.formattedTotalEtranger}>
          {onSeparer && !part && currentPendingTicketId && !isRefund && paiements.length === 0 ? (
            <Button
              size="lg"
              variant="surface"
              icon="git-branch-outline"
              title={t('modals.separationNote.actionLabel')}
              disabled={isBusy}
              onPress={() => encaissement.goOnceKnown(onSeparer)}
              style={!isWide && styles.ownRow}
            />
          ) : null}
          {mode && saisie ? (
            <PayButton
              title={t(
                `modals.encaissement.buttons.${estRegle(payments) ? 'finalize' : isRefund ? 'refund' : 'pay'}`,
              )}
              mode={mode.libelle ?? ''}
              amount={
                estRegle(payments)
                  ? formatMontant(Math.abs(montantTotal))
                  : conversion
                    ? CurrencyConversionService.formatAmount(saisie.montant, conversion.devise.code)
                    : formatMontant(Math.abs(saisie.montant))
              }
              loading={isBusy}
              disabled={!estRegle(payments) && !peutServir(mode, payments)}
              onPress={encaissement.pay}
            />
          ) : null}
        </Footer>
      </View>
      <AmountInputModal
        visible={shown === 'amount'}
        onClose={hide}
        onConfirm={encaissement.enter}
        selectedMode={mode}
        maxAmount={montantRestant}
        cardAmount={saisie?.carte ? montantRestant : null}
        currentAmount={saisie?.montant}
      />
      <PaymentsListModal
        visible={shown === 'payments'}
        onClose={hide}
        paiements={paiements}
        onRemovePaiement={encaissement.remove}
      />
      <CardDialogs progress={encaissement.card} />
    </Modal>
  );
}

/**
 * The wide columns share the width 3:4:4, so 1100 points give the summary 300 and the other two
 * 400 each. ownRow asks for the full width, to put the split button on a row of its own on narrow
 * screens.
 */
const styles = StyleSheet.create({
  window: { flex: 1, minHeight: 0 },
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 60,
    paddingLeft: spacing.md,
    paddingRight: spacing.sm,
    borderBottomWidth: 1,
  },
  grows: { flex: 1 },
  columns: { flex: 1, flexDirection: 'row', minHeight: 0 },
  summary: { flex: 3, minWidth: 0, padding: spacing.md, gap: spacing.sm },
  column: { flex: 4, minWidth: 0 },
  content: { padding: spacing.md, gap: spacing.snug },
  heading: { paddingTop: spacing.xs },
  ownRow: { flexBasis: '100%' },
});
