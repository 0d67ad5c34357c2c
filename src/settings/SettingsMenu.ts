import type { ComponentType, ReactNode } from 'react';
import type { TextKey } from '../i18n/TextKey';
import type { PermissionCode } from '../operators/PermissionCode';
import type { Act } from '../ui/ChangeRightContext';
import type { SubPageProps } from '../ui/settings/SubPageProps';

/** What the main layout gives the settings. */
export type SettingsProps = {
  /** Deletes everything that the register has stored. */
  onResetData: () => Promise<void>;
};

type Id<K> = K extends `settings.menu.${infer Own}.title` ? Own : never;
/** An entry's title and description are the texts under its id. */
export type MenuId = Id<TextKey>;

/** One page of the settings. */
export type SettingsItem = {
  readonly id: MenuId;
  readonly icon: string;
  readonly requiredPermission: PermissionCode;
  /** Where seeing the page takes less than changing something on it. */
  readonly rights?: Readonly<Partial<Record<Act, PermissionCode>>>;
  readonly page: (given: SettingsProps & { openSubPage: (id: string) => void }) => ReactNode;
  readonly subPages?: Readonly<Record<string, ComponentType<SubPageProps>>>;
};

/** Pages that belong together; their index is a page of its own. */
export type SettingsGroup = {
  readonly id: MenuId;
  readonly icon: string;
  readonly children: readonly SettingsItem[];
};

export type SettingsMenu = readonly (SettingsItem | SettingsGroup)[];
