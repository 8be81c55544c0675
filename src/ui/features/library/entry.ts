/**
 * The library of templates and tones that drafts are written by.
 *
 *     const { openLibrary, library } = useAIToolLibrary({ onUseTemplate, onUseVoice });
 */

import { latePart } from '#ui/page/late-part.tsx';
import type { TemplateSettingsModalProps } from './template-settings/template-settings-modal.tsx';

export type { TemplateSettingsModalProps };
/** All templates beside a preview. */
export const TemplateSettingsModal = latePart<TemplateSettingsModalProps>(
  async () =>
    (await import('./template-settings/template-settings-modal.tsx')).TemplateSettingsModal,
);

export { type ToolLibraryOwner, useAIToolLibrary } from './use-ai-tool-library.tsx';
