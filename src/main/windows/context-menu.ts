import type { ContextMenuRequest, Host, HostWindow, MenuItem } from '#host/host.ts';
import { t } from '#i18n/i18n.ts';

/** The menu that a page opens with the right button: editing, and the inspector for developers. */
export function attachContextMenu(host: Host, window: HostWindow): void {
  window.page.contextMenu$.subscribe((request) => {
    const template = menuFor(request, window);
    if (template.length === 0) return;
    // The page's own units grow with its zoom, those of the window don't.
    const { zoomFactor } = window.page;
    const position = { x: request.x * zoomFactor, y: request.y * zoomFactor };
    void host.menus.popup(template, { window, position });
  });
}

function menuFor(
  { x, y, isEditable, selectionText }: ContextMenuRequest,
  { page }: HostWindow,
): MenuItem[] {
  const copy: MenuItem = { role: 'copy', label: t('menu_copy') };
  const editing: MenuItem[] = [
    { role: 'undo', label: t('menu_undo') },
    { role: 'redo', label: t('menu_redo') },
    { type: 'separator' },
    { role: 'cut', label: t('menu_cut') },
    copy,
    { role: 'paste', label: t('menu_paste') },
    { role: 'selectAll', label: t('menu_select_all') },
  ];
  const items = isEditable ? editing : selectionText.trim() ? [copy] : [];
  if (!page.developerTools.isOpen) return items;
  const inspect = { label: 'Inspect element', click: () => page.developerTools.inspect({ x, y }) };
  return [...items, ...(items.length > 0 ? [{ type: 'separator' } as const] : []), inspect];
}
