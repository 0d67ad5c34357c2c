import { getDotPath, safeParse } from 'valibot';
import { TextError } from '../../i18n/TextError';
import { operatorName } from '../../operators/operatorName';
import { PIN } from '../../operators/PIN';
import { ConfigurationFile } from './ConfigurationFile';

/** How an operator finds it again: by its name, else by its number, else by its place in the file. */
function nameOf(article: unknown, place: number): string {
  const { libelle, code, id } = (article ?? {}) as Record<string, unknown>;
  const name = [libelle, code, id].find(
    (value) => ['string', 'number'].includes(typeof value) && value !== '',
  );
  return String(name ?? `n° ${place + 1}`);
}

/**
 * Refuses a file that couldn't be imported whole, and names the article whose cell is at fault. Elsewhere the
 * operator is told by the word "JSON" that the file is; the cause says where, and never quotes the file, which
 * holds PINs.
 */
export function readConfigurationFile(content: unknown): ConfigurationFile {
  const { issues, output } = safeParse(ConfigurationFile, content, { abortEarly: true });
  if (!issues) {
    const stuck = output.utilisateurs?.find(({ pin }) => pin && !PIN.test(pin));
    if (!stuck) return output;
    // Whoever has such a PIN can't log in, and the only manager would lock everybody out.
    const operateur = operatorName({ nom: stuck.nom, prenom: stuck.prenom ?? '' });
    throw new TextError('loadConfig.dialogs.loadErrorPin', { operateur });
  }
  const [issue] = issues;
  const [list, article, cell] = issue.path ?? [];
  if (list?.key === 'articles' && article) {
    throw new TextError('loadConfig.dialogs.loadErrorArticle', {
      article: nameOf(article.value, Number(article.key)),
      cell: String(cell?.key ?? 'code'),
    });
  }
  const cause = `${getDotPath(issue) ?? 'file'}: ${issue.expected ?? issue.message}`;
  throw new Error('Le contenu JSON de la configuration est invalide.', { cause });
}
