import type { AfficheurClient } from '../../data/records';

/** Which display the register has: none, one of two lines on a serial port, or the machine's second screen. */
export const AFFICHEUR_TYPE = { NONE: 'NONE', VFD: 'VFD', LCD: 'LCD' } as const;

export type AfficheurType = keyof typeof AFFICHEUR_TYPE;

export function getAfficheurType(
  record: Pick<AfficheurClient, 'isActif' | 'modele'> | null | undefined,
): AfficheurType {
  if (!record?.isActif) return 'NONE';
  return record.modele === 'LCD' ? 'LCD' : 'VFD';
}

/** A display that is switched off keeps its model. */
export function buildAfficheurPatch(type: AfficheurType, remembered: string | null | undefined) {
  return type === 'NONE'
    ? { isActif: false, modele: remembered || 'VFD' }
    : { isActif: true, modele: type as string };
}

export const showsComSection = (type: AfficheurType): boolean => type === 'VFD';
export const showsMessages = (type: AfficheurType): boolean => type !== 'NONE';
export const showsAppearance = (type: AfficheurType): boolean => type === 'LCD';
