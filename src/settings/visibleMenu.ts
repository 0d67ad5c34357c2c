import type { PermissionCode } from '../operators/PermissionCode';
import type { SettingsMenu } from './SettingsMenu';

/** The entries that an operator may open; a group without any is left out. */
export function visibleMenu(menu: SettingsMenu, isAllowed: (code: PermissionCode) => boolean): SettingsMenu {
  return menu.flatMap((entry): SettingsMenu => {
    if (!('children' in entry)) return isAllowed(entry.requiredPermission) ? [entry] : [];
    const children = entry.children.filter(({ requiredPermission }) => isAllowed(requiredPermission));
    return children.length > 0 ? [{ ...entry, children }] : [];
  });
}
