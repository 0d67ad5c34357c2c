import { useTranslation } from '../i18n/useTranslation';

export const TYPES_MOUVEMENT = ['apport', 'prelevement', 'depense', 'correction'] as const;

export type TypeMouvement = (typeof TYPES_MOUVEMENT)[number];

/** Gives the function that names a kind of movement; a kind that another version stored names itself. */
export function useTypeMouvement(): (type: string) => string {
  const { t } = useTranslation();
  return (type) => {
    const known = TYPES_MOUVEMENT.find((candidate) => candidate === type);
    return known ? t(`cashSession.typesMouvement.${known}`) : type;
  };
}
