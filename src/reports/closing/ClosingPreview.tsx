/*
 * Draws a closing journal from a finished `ClosingReportData`; it computes no figures but the
 * total of the payment modes. The company and the origin of the journal come first, followed by
 * sections of label and value rows. Revenue, additional information and VAT are shown in every
 * case, while top articles, payment modes, tips, operators and families appear only if they have
 * something to show. Amounts go through `formatAmount`, or through `inCurrency` where a row has a
 * currency of its own.
 */
import { StyleSheet, View } from 'react-native';
import { formatDateTime } from '../../data/dates/dateTexts';
import { formatQuantite } from '../../data/formatQuantite';
import { getDeviseActive } from '../../data/money/getDeviseActive';
import type { KeyUnder } from '../../i18n/KeyUnder';
import { useTranslation } from '../../i18n/useTranslation';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useWindow } from '../../ui/useWindow';
import { DashboardService } from '../DashboardService';
import { ReportCard } from '../kit/ReportCard';
import type { ClosingReportData } from '../printing/ClosingReportData';
import { conversion } from '../printing/conversion';
import { PreviewRow } from './PreviewRow';
import { PreviewSection } from './PreviewSection';

/**
 * Sets the discount row apart from the revenue rows around it. That row appears only for a total
 * above zero and puts a minus sign before the amount.
 */
const DISCOUNT_COLOR = '#E91E63';

/**
 * Taking the function out of the service works because it does not use `this`.
 */
const { formatAmount } = DashboardService;

/**
 * Writes an amount as it was paid. With CHF active, 12.5 in EUR becomes "12.50 EUR", whereas an
 * amount in CHF gets the usual format. The active currency is looked up at each call, so a change
 * of it shows at the next render.
 */
function inCurrency({ montant, devise }: { readonly montant: number; readonly devise: string }): string {
  return devise === getDeviseActive().code ? formatAmount(montant) : `${montant.toFixed(2)} ${devise}`;
}

/** A closing journal on the screen, in the order of its printout. */
export function ClosingPreview({ report }: { report: ClosingReportData }) {
  const { t } = useTranslation();
  // Decides where the transaction count of an operator's payment mode goes: into a column of its
  // own on a wide window, into a hint below the label on a narrow one. The head row of that
  // section must switch in the same way, or its titles no longer match the values.
  const { isWide } = useWindow();
  // Shortens the keys of the section texts. The parameter type admits only keys under that prefix,
  // so a misspelt key fails to compile.
  const text = (key: KeyUnder<'reports.closingReports.preview.sections'>) =>
    t(`reports.closingReports.preview.sections.${key}`);
  // The list of top articles may be longer than what is shown: only the first five are drawn,
  // numbered by their place in the list, so it must arrive already ranked.
  const { companyInfo, generatedAt, stats, cancelledStats, topArticles } = report;
  // The total of the payment modes adds up `montantCHF` and falls back to `montant` where that is
  // zero or absent. Rows in several currencies can thus be summed: 50 paid in EUR with a
  // `montantCHF` of 47 and 20 paid in CHF make 67, not 70.
  const { paymentModes, tipsVentilation: tips, userVentilation, familyVentilation } = report;
  // Takes the total out of the record, so that the loop over `taux` meets only rates and the total
  // can stand as the last row. Keys such as "8%" are not integers, so `Object.entries` keeps the
  // order in which they were added.
  const { total: totalTva, ...taux } = report.tvaVentilation;
  return (
    <ReportCard style={styles.journal}>
      <View style={styles.head}>
        <Text role="heading" variant="h4">
          {t('reports.closingReports.preview.title')}
        </Text>
        <Text style={styles.centred}>
          {[
            companyInfo.name,
            companyInfo.address,
            companyInfo.city,
            `${t('reports.closingReports.preview.phone')} ${companyInfo.phone}`,
            companyInfo.vatNumber,
          ].join('\n')}
        </Text>
      </View>
      <ReportCard variant="secondary" style={styles.head}>
        <Text>
          {t('reports.closingReports.preview.generatedAt')} {formatDateTime(generatedAt)}
        </Text>
        <Text variant="title" style={styles.centred}>
          {t('reports.closingReports.preview.journal')} {report.periodLabel}
        </Text>
        <Text>
          {t('reports.closingReports.preview.caisse')} {report.caisse}
        </Text>
        <Text>
          {t('reports.closingReports.preview.generatedBy')} {report.generatedBy}
        </Text>
      </ReportCard>

      <PreviewSection title={text('totalRevenue')}>
        <PreviewRow label={text('grossRevenue')} value={formatAmount(stats.totalBrut)} />
        {stats.totalRemises > 0 ? (
          <PreviewRow
            label={text('discounts')}
            value={`-${formatAmount(stats.totalRemises)}`}
            color={DISCOUNT_COLOR}
          />
        ) : null}
        <PreviewRow label={text('netRevenue')} value={formatAmount(stats.totalCA)} kind="total" />
      </PreviewSection>

      <PreviewSection title={text('additionalInfo')}>
        <PreviewRow label={text('ticketCount')} value={stats.totalTickets} />
        <PreviewRow label={text('cancelledTickets')} value={cancelledStats.ticketsAnnules} />
        <PreviewRow label={text('cancelledAmount')} value={formatAmount(cancelledStats.montantAnnule)} />
        <PreviewRow label={text('articleCount')} value={formatQuantite(stats.totalArticles)} />
        <PreviewRow label={text('avgPricePerArticle')} value={formatAmount(stats.prixMoyenParArticle)} />
        <PreviewRow label={text('avgBasket')} value={formatAmount(stats.panierMoyen)} />
      </PreviewSection>

      {topArticles.length > 0 ? (
        <PreviewSection title={text('topArticles')}>
          {topArticles.slice(0, 5).map(({ id, nom, quantite, chiffreAffaires }, place) => (
            <PreviewRow
              key={id}
              label={`#${place + 1} ${nom}`}
              value={`${formatQuantite(quantite)} ${text('articleUnits')}\n${formatAmount(chiffreAffaires)}`}
            />
          ))}
        </PreviewSection>
      ) : null}

      <PreviewSection title={text('vatBreakdown')}>
        <PreviewRow label={text('vatRate')} value={[text('vatHT'), text('vatAmount')]} kind="head" />
        {Object.entries(taux).map(([rate, { montantHT, montantTVA }]) => (
          <PreviewRow key={rate} label={rate} value={[formatAmount(montantHT), formatAmount(montantTVA)]} />
        ))}
        <PreviewRow
          label={text('total')}
          value={[formatAmount(totalTva.montantHT), formatAmount(totalTva.montantTVA)]}
          kind="total"
        />
      </PreviewSection>

      {paymentModes.length > 0 ? (
        <PreviewSection title={text('paymentModes')}>
          {paymentModes.map((row) => (
            <PreviewRow
              key={`${row.mode} ${row.devise}`}
              label={row.mode}
              hints={[
                `${row.nombre} ${text('transactions')}`,
                conversion(row),
                ...row.cardBrands.map(
                  ({ brand, nombre, montantCHF }) => `- ${brand} (${nombre} tx): ${formatAmount(montantCHF)}`,
                ),
              ]}
              value={inCurrency(row)}
            />
          ))}
          <PreviewRow
            label={text('total')}
            value={formatAmount(
              paymentModes.reduce((sum, { montant, montantCHF }) => sum + (montantCHF || montant), 0),
            )}
            kind="total"
          />
        </PreviewSection>
      ) : null}

      {tips.total > 0 ? (
        <PreviewSection title={text('tips')}>
          {tips.especes > 0 ? (
            <PreviewRow label={text('tipsCash')} value={formatAmount(tips.especes)} />
          ) : null}
          {tips.tpe > 0 ? <PreviewRow label={text('tipsTpe')} value={formatAmount(tips.tpe)} /> : null}
          <PreviewRow
            label={`${text('totalTips')} (${tips.nombre})`}
            value={formatAmount(tips.total)}
            kind="total"
          />
        </PreviewSection>
      ) : null}

      {userVentilation.length > 0 ? (
        <PreviewSection title={text('userBreakdown')}>
          <PreviewRow
            label={text('paymentMode')}
            value={isWide ? [text('transactions_col'), text('amount')] : text('amount')}
            kind="head"
          />
          {userVentilation.map(({ id, utilisateur, modesPaiement, totalMontant }) => (
            <View key={id} style={styles.operator}>
              <Text variant="row">{utilisateur}</Text>
              {modesPaiement.map((row) => {
                // Made once because it is used either as a column or as a hint, depending on the
                // width.
                const count = `${row.nombre} ${text('tx')}`;
                // The key joins mode and currency, since the same mode can occur in two currencies
                // and the mode alone would then give two rows the same key. A null among the hints
                // stands for a count that is already shown in its column.
                return (
                  <PreviewRow
                    key={`${row.mode} ${row.devise}`}
                    label={row.mode}
                    hints={[isWide ? null : count, conversion(row)]}
                    value={isWide ? [count, inCurrency(row)] : inCurrency(row)}
                  />
                );
              })}
              <PreviewRow label={text('total')} value={formatAmount(totalMontant)} kind="total" />
            </View>
          ))}
        </PreviewSection>
      ) : null}

      {familyVentilation.length > 0 ? (
        <PreviewSection title={text('familyBreakdown')}>
          {familyVentilation.map(({ famille, quantite, nombre: lines, montant }) => (
            <PreviewRow
              key={famille}
              label={famille}
              hints={[`${formatQuantite(quantite)} ${text('units')} • ${lines} ${text('articles')}`]}
              value={formatAmount(montant)}
            />
          ))}
        </PreviewSection>
      ) : null}
    </ReportCard>
  );
}

/**
 * The journal fills a narrow window, but stops at a width of 720 and is centred beyond that, so
 * labels and values do not drift far apart on a large screen.
 */
const styles = StyleSheet.create({
  journal: { gap: spacing.md, width: '100%', maxWidth: 720, alignSelf: 'center' },
  head: { alignItems: 'center', gap: spacing.xs },
  centred: { textAlign: 'center' },
  operator: { gap: spacing.xs },
});
