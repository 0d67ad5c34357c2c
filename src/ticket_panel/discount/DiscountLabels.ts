/** The texts of the discount dialog, which differ between a line and the whole cart. */
export type DiscountLabels = {
  readonly title: string;
  readonly typeSection: string;
  readonly typePercent: string;
  readonly typeAmount: string;
  readonly valueSectionPercent: string;
  readonly valueSectionAmount: string;
  readonly previewBase: string;
  readonly previewDiscount: string;
  readonly previewNew: string;
  readonly cancel: string;
  readonly apply: string;
  readonly formatDiscountValue: (discount: { amount: string; value: string; isPercent: boolean }) => string;
};
