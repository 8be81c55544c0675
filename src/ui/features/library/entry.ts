/**
 * The library of templates and tones that drafts are written by.
 *
 *     const { openLibrary, library } = useAIToolLibrary({ onUseTemplate, onUseVoice });
 */

import { lazy } from 'react';

export type { TemplateSettingsModalProps } from './template-settings/template-settings-modal.tsx';
/** All templates beside a preview. Loaded when it is first shown: put a `Suspense` around it. */
export const TemplateSettingsModal = lazy(async () => ({
  default: (await import('./template-settings/template-settings-modal.tsx')).TemplateSettingsModal,
}));

export { type ToolLibraryOwner, useAIToolLibrary } from './use-ai-tool-library.tsx';
