import type { ClosingFigures } from '../DashboardService';

export type CompanyInfo = {
  readonly name: string;
  /** May have several lines. */
  readonly address: string;
  readonly city: string;
  readonly phone: string;
  readonly vatNumber: string;
};

/** A closing journal as it was generated. */
export type ClosingReportData = ClosingFigures & {
  readonly companyInfo: CompanyInfo;
  readonly reportDate: Date;
  readonly endDate: Date;
  /** As in "du 03.03.2025 au 09.03.2025"; that of a business day has its hours, too. */
  readonly periodLabel: string;
  readonly generatedAt: Date;
  readonly generatedBy: string;
  /** The code of the register. */
  readonly caisse: string;
};
