/** One change of the catalogue, on its way to the back office. */
export type CatalogEditOperation = {
  readonly entityType: 'article' | 'bouton_ecran' | 'ecran';
  readonly id: string;
  /** The whole record when it is new, else the fields that change. */
  readonly payload?: object;
  readonly deleted?: true;
  /** Refused when somebody has changed the record there since this register last heard of it. */
  readonly withVersion?: true;
};

/** Who changes the catalogue. */
export type EditedBy = { readonly userId: string; readonly userName: string };

/** What the back office says of one operation. */
export type CatalogEditPushResult = {
  readonly entityType?: string;
  readonly id?: string;
  readonly ok?: boolean;
  readonly conflict?: boolean;
  readonly error?: string;
  readonly deleted?: boolean;
  readonly data?: {
    readonly id?: string;
    readonly payload?: object;
    readonly version?: number;
    readonly updated_at?: string;
  };
};

export type CatalogEditOutcome = {
  /** Everything was taken there and is stored here. */
  readonly ok: boolean;
  readonly conflicts: readonly CatalogEditPushResult[];
  readonly errors: readonly CatalogEditPushResult[];
  readonly results: readonly CatalogEditPushResult[];
};
