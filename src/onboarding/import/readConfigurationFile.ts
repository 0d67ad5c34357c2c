import { getDotPath, safeParse } from 'valibot';
import { ConfigurationFile } from './ConfigurationFile';

/**
 * Refuses a file that couldn't be imported whole. The operator is told by the word "JSON" that the file is at
 * fault; the cause says where, and never quotes the file, which holds PINs.
 */
export function readConfigurationFile(content: unknown): ConfigurationFile {
  const { issues, output } = safeParse(ConfigurationFile, content, { abortEarly: true });
  if (!issues) return output;
  const [issue] = issues;
  const cause = `${getDotPath(issue) ?? 'file'}: ${issue.expected ?? issue.message}`;
  throw new Error('Le contenu JSON de la configuration est invalide.', { cause });
}
