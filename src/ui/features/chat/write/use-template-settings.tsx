/*
 * Keeps whether the template dialog is open, and hands back its opener and the element to render,
 * wrapped in a Suspense boundary.
 */
import { type ReactNode, Suspense, useState } from 'react';
import {
  TemplateSettingsModal,
  type TemplateSettingsModalProps,
} from '#ui/features/library/entry.ts';

/** All templates beside their previews. `templateSettings` has to stand in the page. */
export function useTemplateSettings(
  owner: Pick<TemplateSettingsModalProps, 'currentTemplateId' | 'onUseTemplate'>,
): { openTemplateSettings: () => void; templateSettings: ReactNode } {
  // Without that boundary, a dialog that suspends would make the nearest one further out show its
  // fallback instead.
  const [isOpen, setIsOpen] = useState(false);
  return {
    openTemplateSettings: () => setIsOpen(true),
    templateSettings: isOpen && (
      <Suspense fallback={null}>
        <TemplateSettingsModal {...owner} onClose={() => setIsOpen(false)} />
      </Suspense>
    ),
  };
}
