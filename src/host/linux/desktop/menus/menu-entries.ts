import type { HostWindow, MenuItem } from '../../../host.ts';
import { type Accelerator, parseAccelerator } from '../keyboard/accelerator.ts';
import { menuRoles } from './menu-roles.ts';

/** A menu as it is shown: what is hidden or not for this system is left out, labels are complete. */
export type MenuEntry =
  | { kind: 'separator' }
  | { kind: 'submenu'; label: string; isEnabled: boolean; entries: readonly MenuEntry[] }
  | {
      kind: 'action';
      label: string;
      /** The keys that do the same. */
      keys: Accelerator | undefined;
      isEnabled: boolean;
      mark: 'none' | 'checkbox' | 'radio';
      isChecked: boolean;
      item: MenuItem;
    };

export function menuEntries(template: readonly MenuItem[]): readonly MenuEntry[] {
  const entries = template.flatMap((item) => entryFrom(item) ?? []);
  // Hidden neighbours must leave no separators at the ends or side by side.
  return entries.filter((entry, index) => {
    if (entry.kind !== 'separator') return true;
    const next = entries[index + 1];
    const isFirst = entries.slice(0, index).every(({ kind }) => kind === 'separator');
    return !isFirst && next !== undefined && next.kind !== 'separator';
  });
}

/** What a click on the entry does. Roles act on the window; without one only "quit" does. */
export function activate(item: MenuItem, target: { window?: HostWindow; quit: () => void }): void {
  if (item.click) item.click();
  else if (item.role) menuRoles[item.role]?.run(target);
}

function entryFrom(item: MenuItem): MenuEntry | undefined {
  if (item.visible === false) return undefined;
  if (item.type === 'separator') return { kind: 'separator' };
  const role = item.role && menuRoles[item.role];
  if (item.role && !role) return undefined;
  const label = item.label ?? role?.label ?? '';
  const isEnabled = item.enabled !== false;
  if (item.submenu) {
    return { kind: 'submenu', label, isEnabled, entries: menuEntries(item.submenu) };
  }
  return {
    kind: 'action',
    label,
    keys: parseAccelerator(item.accelerator ?? role?.accelerator ?? ''),
    isEnabled,
    mark: item.type === 'checkbox' || item.type === 'radio' ? item.type : 'none',
    isChecked: item.checked === true,
    item,
  };
}
