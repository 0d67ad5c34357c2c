/*
 * Turns an untyped answer of the back office into content for the guests' screen. Only a missing
 * config_id or rev rejects it all; other unusable fields become null, false or a default, and
 * unusable pictures drop out singly. What remains is sorted by ordre, then by id.
 */
import { fieldsOf, textField } from '../link/customerDisplayProtocol';
import type { CustomerDisplayBoContent, CustomerDisplayVisual } from './CustomerDisplayBoContent';
import { EXTENSIONS } from './visuels';

const USUAL_MS = 8000;

const isText = (value: unknown): value is string => typeof value === 'string' && value.trim() !== '';

function visuelOf(value: unknown): CustomerDisplayVisual | null {
  const { id, ordre, sha256, content_type: contentType, octets, url } = fieldsOf(value);
  // hasOwn keeps inherited names such as 'toString' from passing as a type. nomFichierVisuel
  // relies on this, since an unlisted type would give a name ending in '.undefined'.
  const isWhole =
    isText(id) &&
    isText(url) &&
    typeof sha256 === 'string' &&
    /^[\da-f]{64}$/i.test(sha256) &&
    typeof contentType === 'string' &&
    Object.hasOwn(EXTENSIONS, contentType);
  if (!isWhole) return null;
  return { id, ordre: Number(ordre) || 0, sha256, contentType, octets: Number(octets) || 0, url };
}

/** What the back office answers, read with care; null when it names no content. */
export function parseContenuDistant(answer: unknown): CustomerDisplayBoContent | null {
  const given = fieldsOf(answer);
  const configId = textField(given.config_id);
  const rev = textField(given.rev);
  if (!configId || !rev) return null;
  const accent = textField(given.couleur_accent)?.toUpperCase() ?? '';
  // Number reads text too, so '10' gives 10,000 ms. A missing value gives NaN, which fails both
  // comparisons and leads to USUAL_MS.
  const seconds = Number(given.duree_visuel_s);
  return {
    configId,
    rev,
    messageBienvenue: textField(given.message_bienvenue),
    messageAttente: textField(given.message_attente),
    theme: given.theme === 'dark' ? 'dark' : 'light',
    couleurAccent: /^#[\dA-F]{6}$/.test(accent) ? accent : null,
    dureeVisuelMs: seconds >= 5 && seconds <= 60 ? seconds * 1000 : USUAL_MS,
    visuelsPendantVente: given.visuels_pendant_vente === true,
    visuels: (Array.isArray(given.visuels) ? given.visuels : [])
      .map(visuelOf)
      .filter((visuel) => visuel !== null)
      .sort((a, b) => a.ordre - b.ordre || a.id.localeCompare(b.id)),
  };
}
