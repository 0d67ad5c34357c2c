import { AfficheurService } from '../AfficheurService';
import { type AfficheurType, buildAfficheurPatch, getAfficheurType } from './AFFICHEUR_TYPE';

export type AfficheurForm = {
  readonly type: AfficheurType;
  /** What a display that is switched off was. */
  readonly modele: string;
  readonly port: string;
  readonly baudRate: number;
  readonly ligne1: string;
  readonly ligne2: string;
};

/** No port of this machine: it stands for one that nobody has chosen yet. */
export const NO_PORT = 'COM1';

/** As it is stored. */
export function readAfficheur(): AfficheurForm {
  const record = AfficheurService.getAfficheurConfig();
  return {
    type: getAfficheurType(record),
    modele: record?.modele || 'VFD',
    port: record?.port || NO_PORT,
    baudRate: record?.baudRate || 9600,
    ligne1: record?.messageBienvenue || 'Bienvenue !',
    ligne2: record?.messageAttente ?? '',
  };
}

export function saveAfficheur({
  type,
  modele,
  port,
  baudRate,
  ligne1,
  ligne2,
}: AfficheurForm): 'created' | 'updated' {
  const values = {
    nom: 'Afficheur Client',
    ...buildAfficheurPatch(type, modele),
    port,
    baudRate,
    messageBienvenue: ligne1,
    messageAttente: ligne2,
  };
  const record = AfficheurService.getAfficheurConfig();
  if (record) AfficheurService.updateAfficheur(record.id, values);
  else AfficheurService.createAfficheur(values);
  return record ? 'updated' : 'created';
}
