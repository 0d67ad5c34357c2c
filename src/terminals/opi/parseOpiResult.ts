/*
 * Turns a terminal's answer into the result that the app works with, and its codes into French
 * sentences for the cashier. Empty texts of the answer become null on the way, except for the
 * currency, which falls back on the active one. A failure passes its reason through
 * translateOpiError; the untranslated code stays in resultCode.
 */
import { getDeviseActive } from '../../data/money/getDeviseActive';
import { inCents } from '../inCents';
import { NO_ANSWER } from '../NO_ANSWER';
import type { TpeTransactionResult } from '../TpeTransactionResult';
import type { OpiCardServiceResponse } from './readMessages';

/** A terminal's answer, or what stands for it when the terminal never had the request. */
export type OpiOutcome = Pick<OpiCardServiceResponse, 'overallResult'> & Partial<OpiCardServiceResponse>;

/** Receipts aren't part of the answer: they come as events while the guest pays. */
export function parseOpiResult(response: OpiOutcome | null | undefined): TpeTransactionResult {
  // Only a missing answer ends here. An outcome with nothing but an overallResult goes on: Aborted
  // alone gives a FAILURE with its own sentence and an amount of 0.
  if (!response) return NO_ANSWER;
  const success = response.overallResult === 'Success';
  // The first text that isn't empty wins, from the most precise to the most general. With the
  // host's reason CardDeclined and the result Failure, the cashier reads that the bank refused the
  // card, not merely that the transaction failed.
  const reason = response.hostDeclineReason || response.terminalDeclineReason || response.overallResult;
  return {
    success,
    result: success ? 'SUCCESS' : 'FAILURE',
    pendingCommit: false,
    authorizedAmount: inCents(Number.parseFloat(response.totalAmount || '0')) || 0,
    currency: response.currency || getDeviseActive().code,
    receiptClient: null,
    receiptMerchant: null,
    transactionRef: response.trxReferenceNumber || null,
    acqTransRef: response.approvalCode || null,
    sixTrxRefNum: null,
    brandName: response.cardCircuit || null,
    errorMessage: success ? null : translateOpiError(reason),
    resultCode: reason,
    approvalCode: response.approvalCode || null,
    maskedCardNumber: response.maskedCardNumber || null,
    stan: response.stan || null,
    terminalId: response.terminalId || null,
  };
}

/**
 * Overall results and decline reasons share this table, because the caller passes on whichever it
 * found. Keys have to match exactly, capitals included.
 */
const TEXTS: Readonly<Record<string, string>> = {
  Failure: 'La transaction a échoué.',
  Aborted: 'La transaction a été annulée.',
  TimedOut: 'Délai dépassé.',
  FormatError: 'Erreur de format de message.',
  ParsingError: "Erreur d'analyse du message.",
  ValidationError: 'Erreur de validation.',
  DeviceUnavailable: 'Terminal non disponible.',
  AbortedByDevice: 'Transaction annulée par le terminal.',
  CardDeclined: 'Carte refusée par la banque.',
  WrongPIN: 'Code PIN incorrect.',
  CardBlocked: 'Carte bloquée.',
  InsufficientFunds: 'Solde insuffisant.',
  ExpiredCard: 'Carte expirée.',
  NotAllowed: 'Opération non autorisée.',
  InvalidCard: 'Carte invalide.',
  SystemMalfunction: 'Dysfonctionnement du système bancaire.',
  ExceedsWithdrawalLimit: 'Limite de retrait dépassée.',
  SuspectedFraud: 'Suspicion de fraude.',
  TransactionNotPermitted: 'Transaction non autorisée pour cette carte.',
  TerminalDecline: 'Refusé par le terminal.',
  PINTriesExceeded: 'Nombre de tentatives PIN dépassé.',
  ApplicationBlocked: 'Application carte bloquée.',
  API_CANCEL_ECR: "L'opérateur a annulé la transaction.",
};

/** For the cashier: the text of the terminal's result or reason, else the message. */
export function translateOpiError(code: string | null | undefined, message?: string | null): string {
  // Without hasOwn a code such as constructor would find what every object inherits, and return a
  // function instead of a text.
  const known = code && Object.hasOwn(TEXTS, code) ? TEXTS[code] : undefined;
  // An empty message counts as none. parseOpiResult passes no message, so a code that isn't in the
  // table ends there in the general sentence.
  return known ?? (message || 'Une erreur inconnue est survenue.');
}
