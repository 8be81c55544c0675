import type { QepEvent } from '#services/product-logging/contract.ts';

/** Something that the user did with the tray. */
export function trayActionEvent(
  actionElement: 'meeting_tray_menu_viewed' | 'meeting_tray_prep_with_vesk',
): QepEvent {
  return { class: 'vesk', action: 'click', object: 'tray', properties: { actionElement } };
}
