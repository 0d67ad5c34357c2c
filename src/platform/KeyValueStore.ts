/** Small texts by key that outlive a restart. */
export interface KeyValueStore {
  get(key: string): Promise<string | null>;
  getMany(keys: readonly string[]): Promise<Record<string, string | null>>;
  set(key: string, value: string): Promise<void>;
  setMany(values: Readonly<Record<string, string>>): Promise<void>;
  remove(...keys: string[]): Promise<void>;
  /** The keys that begin with this text; all of them without it. */
  keys(prefix?: string): Promise<string[]>;
}
