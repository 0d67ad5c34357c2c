/*
 * Reads the company's details from the settings at each call; the keys must match the stored ones
 * exactly.
 */
import { readSetting } from '../../data/settings/readSetting';
import type { CompanyInfo } from '../printing/ClosingReportData';

export const readCompanyInfo = (): CompanyInfo => ({
  name: readSetting('nom_entreprise'),
  address: readSetting('adresse_entreprise'),
  city: readSetting('ville_entreprise'),
  phone: readSetting('telephone_entreprise'),
  vatNumber: readSetting('numero_tva'),
});
