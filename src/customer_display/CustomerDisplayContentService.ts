import { Emitter } from '../platform/Emitter';
import { VISUALS_FOLDER } from '../platform/link/addresses';
import { messageOf } from '../platform/messageOf';
import { platform } from '../platform/platform';
import { storedJson } from '../platform/storedJson';
import type { CustomerDisplayBoContent, CustomerDisplayVisual } from './content/CustomerDisplayBoContent';
import { fetchContenu } from './content/fetchContenu';
import {
  type DisplayableVisual,
  nomFichierVisuel,
  planifierCache,
  visuelsAffichables,
} from './content/visuels';
import { fieldsOf } from './link/customerDisplayProtocol';

export type ContenuAssigne = {
  readonly contenu: CustomerDisplayBoContent;
  /** Those whose file is here. */
  readonly visuels: readonly DisplayableVisual[];
};

type Values = Readonly<Record<string, unknown>>;

const STORED = '@quillora_customer_display_content';
const LARGEST_PICTURE = 20 * 1024 * 1024;

/** The profile's word for the content and its revision. */
function assignmentIn(values: Values): readonly [unknown, unknown] {
  const { customer_display_config_id, customer_display_config_rev } = fieldsOf(values);
  return [customer_display_config_id ?? null, customer_display_config_rev ?? null];
}

const warn = (what: string) => (error: unknown) =>
  console.warn(`[AfficheurContenu] ${what}:`, messageOf(error));

/** What the back office has customers see: texts, colours and pictures, kept here for when it can't be reached. */
class ContentService {
  readonly #events = new Emitter<{ change: ContenuAssigne | null }>();
  #contenu: CustomerDisplayBoContent | null = null;
  /** Whose pictures stay in view until those of a new one have come. */
  #complete: CustomerDisplayBoContent | null = null;
  #presents: readonly string[] = [];
  #loaded: Promise<void> | undefined;
  #running: Promise<void> | undefined;
  #pending: Values | undefined;

  get DOSSIER_VISUELS(): string {
    return `${platform.files.documents}/${VISUALS_FOLDER}`;
  }

  getContenu(): ContenuAssigne | null {
    void this.#load();
    const contenu = this.#contenu;
    const complete = this.#complete;
    const presents = this.#presents;
    if (!contenu) return null;
    const visuels = visuelsAffichables(contenu, presents, this.DOSSIER_VISUELS);
    const isComing = visuels.length === 0 && contenu.visuels.length > 0 && complete !== null;
    return {
      contenu,
      visuels: isComing ? visuelsAffichables(complete, presents, this.DOSSIER_VISUELS) : visuels,
    };
  }

  /** Hears whenever that changes; returns the function that ends it. */
  readonly subscribe = (listener: (content: ContenuAssigne | null) => void): (() => void) => {
    void this.#load();
    return this.#events.on('change', listener);
  };

  /** Takes over what a profile names. Never fails: what is in force stays until the new content is here. */
  appliquerConfiguration(values: Values): Promise<void> {
    if (this.#running) {
      this.#pending = values;
      return this.#running;
    }
    this.#running = this.#pass(values)
      .catch(warn('Application impossible'))
      .finally(() => {
        this.#running = undefined;
        const next = this.#pending;
        this.#pending = undefined;
        if (next && String(assignmentIn(next)) !== String(assignmentIn(values)))
          void this.appliquerConfiguration(next);
      });
    return this.#running;
  }

  #load(): Promise<void> {
    this.#loaded ??= this.#readStored().catch(warn('Lecture du cache local impossible'));
    return this.#loaded;
  }

  async #readStored(): Promise<void> {
    const stored = await storedJson<CustomerDisplayBoContent | null>(STORED, null);
    if (!stored) return;
    this.#contenu = stored;
    this.#complete = this.#contenu;
    this.#presents = await this.#listFiles();
    this.#tell();
  }

  async #pass(values: Values): Promise<void> {
    await this.#load();
    const [configId, rev] = assignmentIn(values);
    if (!configId || !rev) return this.#purge();
    const contenu = this.#contenu;
    if (contenu?.configId === configId && contenu.rev === rev && contenu === this.#complete) return;
    const answer = await fetchContenu().catch(warn('Recuperation du contenu impossible'));
    if (answer?.status === 403) await this.#purge();
    else if (answer?.contenu) await this.#apply(answer.contenu);
  }

  async #apply(contenu: CustomerDisplayBoContent): Promise<void> {
    await platform.files.makeFolder(this.DOSSIER_VISUELS).catch(() => {});
    const { aTelecharger, aSupprimer } = planifierCache(contenu.visuels, await this.#listFiles());
    for (const visuel of aTelecharger) await this.#download(visuel, { mayReadAgain: true, mayRetry: true });
    this.#presents = await this.#listFiles();
    this.#contenu = contenu;
    if (planifierCache(contenu.visuels, this.#presents).aTelecharger.length === 0) {
      this.#complete = contenu;
      await platform.keyValue
        .set(STORED, JSON.stringify(contenu))
        .then(() => this.#deleteFiles(aSupprimer))
        .catch(warn('Persistance du cache local impossible'));
    }
    this.#tell();
  }

  /** The file is there afterwards, or nothing of it. */
  async #download(
    visuel: CustomerDisplayVisual,
    { mayReadAgain, mayRetry }: { mayReadAgain: boolean; mayRetry: boolean },
  ): Promise<void> {
    const name = nomFichierVisuel(visuel);
    const path = `${this.DOSSIER_VISUELS}/${name}`;
    const answer = await platform.files
      .download({ url: visuel.url, path, largest: LARGEST_PICTURE })
      .catch(warn('Telechargement impossible'));
    if (!answer) return;
    if (answer.status === 200 && answer.sha256 === visuel.sha256.toLowerCase()) return;
    await this.#deleteFiles([name]);
    if (answer.status === 200) {
      if (mayRetry) await this.#download(visuel, { mayReadAgain, mayRetry: false });
      return;
    }
    // Its address may have run out.
    const again = mayReadAgain ? await fetchContenu().catch(() => null) : null;
    const moved = again?.contenu?.visuels.find(({ id }) => id === visuel.id);
    if (moved) await this.#download(moved, { mayReadAgain: false, mayRetry });
  }

  async #purge(): Promise<void> {
    await this.#deleteFiles(await this.#listFiles());
    this.#contenu = null;
    this.#complete = null;
    this.#presents = [];
    await platform.keyValue.remove(STORED).catch(() => {});
    this.#tell();
  }

  async #listFiles(): Promise<string[]> {
    const entries = await platform.files.list(this.DOSSIER_VISUELS).catch(() => []);
    return entries.map(({ name }) => name);
  }

  async #deleteFiles(names: readonly string[]): Promise<void> {
    await Promise.allSettled(names.map((name) => platform.files.delete(`${this.DOSSIER_VISUELS}/${name}`)));
  }

  #tell(): void {
    this.#events.emit('change', this.getContenu());
  }
}

export const CustomerDisplayContentService = new ContentService();

/** Whether the back office decides what the display looks like. */
export function reglagesAfficheurVerrouilles(assigne: Pick<ContenuAssigne, 'contenu'> | null): boolean {
  return Boolean(assigne?.contenu.configId.trim() && assigne.contenu.rev.trim());
}
