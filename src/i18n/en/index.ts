/*
 * Merges the English tables of the separate areas into one flat object, so that a text is found by
 * its full dotted key without knowing which table holds it.
 */
import { articleEditors } from './articleEditors';
import { backups } from './backups';
import { cart } from './cart';
import { cashSession } from './cashSession';
import { catalogueDialogs } from './catalogueDialogs';
import { cloud } from './cloud';
import { device } from './device';
import { mesh } from './mesh';
import { peripherals } from './peripherals';
import { printing } from './printing';
import { referenceSettings } from './referenceSettings';
import { reports } from './reports';
import { resellerTools } from './resellerTools';
import { saleDialogs } from './saleDialogs';
import { settingsPages } from './settingsPages';
import { shell } from './shell';
import { systemSettings } from './systemSettings';
import { ticketPanel } from './ticketPanel';

/**
 * Where two tables share a key, the later spread wins without an error at run time. The prefix
 * “services.” occurs in both backups and cloud, so a new key there must differ in its remaining
 * part.
 */
export const en = {
  ...device,
  ...shell,
  ...reports,
  ...backups,
  ...cart,
  ...ticketPanel,
  ...cashSession,
  ...saleDialogs,
  ...catalogueDialogs,
  ...settingsPages,
  ...referenceSettings,
  ...articleEditors,
  ...systemSettings,
  ...resellerTools,
  ...mesh,
  ...peripherals,
  ...printing,
  ...cloud,
} as const;
