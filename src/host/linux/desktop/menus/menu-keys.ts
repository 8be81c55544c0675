/*
 * Finds the menu item that a key press stands for, depth first in the template's order, so the
 * first match wins.
 */
import type { MenuItem } from '../../../host.ts';
import type { PageKey } from '../../../pages/page-messages.ts';
import { isPressed, parseAccelerator } from '../keyboard/accelerator.ts';
import { menuRoles } from './menu-roles.ts';

/** The entry whose keys these are. Hidden entries count too, disabled ones don't. */
export function entryOfKeys(template: readonly MenuItem[], pressed: PageKey): MenuItem | undefined {
  for (const item of template) {
    // This skips the whole submenu of a disabled item too.
    if (item.enabled === false) continue;
    const inside = entryOfKeys(item.submenu ?? [], pressed);
    if (inside) return inside;
    const role = item.role && menuRoles[item.role];
    // Submenus are searched before this, so it rules out only the item's own keys.
    if (role?.isKeyOfPage || item.registerAccelerator === false) continue;
    const keys = parseAccelerator(item.accelerator ?? role?.accelerator ?? '');
    if (keys && isPressed(keys, pressed)) return item;
  }
  return undefined;
}
