import { lazy, type ReactNode, Suspense, useCallback, useState } from 'react';
import { useComposeAnalyticsContext } from '#ui/page/compose-analytics/compose-analytics.tsx';
import type { LibraryTabName, ToolLibraryProps } from './modal/tool-library.tsx';

const ToolLibrary = lazy(async () => ({
  default: (await import('./modal/tool-library.tsx')).ToolLibrary,
}));

/** Where what is chosen in the library goes. */
export interface ToolLibraryOwner
  extends Pick<ToolLibraryProps, 'onUseTemplate' | 'onUseVoice'>,
    Partial<Pick<ToolLibraryProps, 'currentTemplateId' | 'currentVoiceId'>> {}

/**
 * The library of templates and tones for a place where drafts are written. `library` has to stand in the
 * page, below a `ComposeAnalyticsContextProvider`.
 */
export function useToolLibrary({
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
    <Suspense fallback={null}>
      <ToolLibrary
        activeTab={tab}
        onSwitchTab={setTab}
        onClose={() => setTab(undefined)}
        currentTemplateId={currentTemplateId}
        currentVoiceId={currentVoiceId}
        onUseTemplate={onUseTemplate}
        onUseVoice={onUseVoice}
        logComposeEvent={logComposeEvent}
      />
    </Suspense>
  );
  return { openLibrary, library };
}
