import { type ReactNode, useCallback, useState } from 'react';
import { useComposeAnalyticsContext } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { latePart } from '#ui/page/late-part.tsx';
import type { AIToolLibraryModalProps, LibraryTabName } from './modal/ai-tool-library-modal.tsx';

const AIToolLibraryModal = latePart<AIToolLibraryModalProps>(
  async () => (await import('./modal/ai-tool-library-modal.tsx')).AIToolLibraryModal,
);

/** Where what is chosen in the library goes. */
export interface ToolLibraryOwner
  extends Pick<AIToolLibraryModalProps, 'onUseTemplate' | 'onUseVoice'>,
    Partial<Pick<AIToolLibraryModalProps, 'currentTemplateId' | 'currentVoiceId'>> {}

/**
 * The library of templates and tones for a place where drafts are written. `library` has to stand in the
 * page, below a `ComposeAnalyticsContextProvider`.
 */
export function useAIToolLibrary({
  currentTemplateId,
  currentVoiceId,
  onUseTemplate,
  onUseVoice,
}: ToolLibraryOwner): { openLibrary: (tab?: LibraryTabName) => void; library: ReactNode } {
  const [tab, setTab] = useState<LibraryTabName>();
  const { logComposeEvent } = useComposeAnalyticsContext({
    actionSurfaceComponent: 'ai_tool_library',
  });
  const openLibrary = useCallback((wanted: LibraryTabName = 'templates') => setTab(wanted), []);
  const library = tab && (
    <AIToolLibraryModal
      activeTab={tab}
      onSwitchTab={setTab}
      onClose={() => setTab(undefined)}
      currentTemplateId={currentTemplateId}
      currentVoiceId={currentVoiceId}
      onUseTemplate={onUseTemplate}
      onUseVoice={onUseVoice}
      logComposeEvent={logComposeEvent}
    />
  );
  return { openLibrary, library };
}
