/*
 * Merges what the back office has assigned with the register's own settings into the part of the
 * second screen's parameters that concerns its look. Each field is settled on its own, so a source
 * that leaves one out doesn't lose the others. Nothing is stored or sent here.
 */
import type { CustomerScreenParams } from '../platform/CustomerDisplay';
import { VISUALS_PATH } from '../platform/link/addresses';
import type { ContenuAssigne } from './CustomerDisplayContentService';

type Presentation = Pick<
  CustomerScreenParams,
  | 'theme'
  | 'accentColor'
  | 'welcomeMessage'
  | 'welcomeSub'
  | 'visuels'
  | 'dureeVisuelMs'
  | 'visuelsPendantVente'
>;

type Chosen = {
  readonly contenuBo: ContenuAssigne | null;
  readonly configLocale: { readonly theme: string | null; readonly accentColor: string | null };
  readonly messagesLocaux: { readonly welcomeMessage?: string | null; readonly welcomeSub?: string | null };
};

/**
 * A blank text counts as none: ' ' trims to '', which becomes null, so that the ?? after it goes
 * on to the next source. Other texts come back trimmed.
 */
const texte = (value: unknown) => (typeof value === 'string' && value.trim()) || null;

/** Where the screens find a picture that lies on this machine. */
export const adresseVisuel = (chemin: string): string =>
  VISUALS_PATH + chemin.slice(chemin.lastIndexOf('/') + 1);

/** How the second screen looks: what the back office has chosen goes before what is set on the register. */
export function optionsPresentation({ contenuBo, configLocale, messagesLocaux }: Chosen): Presentation {
  // Without back office content, contenu is undefined and no pictures are listed: the register's
  // settings and the defaults remain.
  const { contenu, visuels = [] } = contenuBo ?? {};
  return {
    theme: (contenu?.theme ?? configLocale.theme) === 'dark' ? 'dark' : 'light',
    accentColor: texte(contenu?.couleurAccent) ?? texte(configLocale.accentColor) ?? '#1968F1',
    welcomeMessage: texte(contenu?.messageBienvenue) ?? (messagesLocaux.welcomeMessage || null),
    welcomeSub: texte(contenu?.messageAttente) ?? (messagesLocaux.welcomeSub || null),
    visuels: visuels.map(({ chemin }) => adresseVisuel(chemin)),
    dureeVisuelMs: contenu?.dureeVisuelMs ?? 0,
    visuelsPendantVente: contenu?.visuelsPendantVente === true,
  };
}
