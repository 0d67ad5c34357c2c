import { fonts } from './fonts';

/** The face of labels on dialog buttons and form fields. */
export const kanitHeroLabelStyle = { fontFamily: fonts.kanit.medium } as const;
