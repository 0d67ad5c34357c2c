import { ConfigurationManagerService } from '../../data/ConfigurationManagerService';
import type { CompanyInfo } from '../printing/ClosingReportData';

export function readCompanyInfo(): CompanyInfo {
  const { getConfiguration } = ConfigurationManagerService;
  return {
    name: getConfiguration('nom_entreprise') ?? '',
    address: getConfiguration('adresse_entreprise') ?? '',
    city: getConfiguration('ville_entreprise') ?? '',
    phone: getConfiguration('telephone_entreprise') ?? '',
    vatNumber: getConfiguration('numero_tva') ?? '',
  };
}
