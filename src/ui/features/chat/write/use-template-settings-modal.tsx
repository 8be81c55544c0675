/*
 * Keeps whether the template dialog is open, and hands back the function that opens it together
 * with the element to render, which is `false` while closed.
 */
import { type ReactNode, useState } from 'react';
import {
  TemplateSettingsModal,
  type TemplateSettingsModalProps,
} from '#ui/features/library/entry.ts';

/** All templates beside their previews. `templateSettingsModal` has to stand in the page. */
export function useTemplateSettingsModal(
  owner: Pick<TemplateSettingsModalProps, 'currentTemplateId' | 'onUseTemplate'>,
): { openTemplateSettings: () => void; templateSettingsModal: ReactNode } {
  // Closing unmounts the dialog, so its own state begins anew at the next opening.
  const [isOpen, setIsOpen] = useState(false);
  return {
    openTemplateSettings: () => setIsOpen(true),
    templateSettingsModal: isOpen && (
      <TemplateSettingsModal {...owner} onClose={() => setIsOpen(false)} />
    ),
  };
}
