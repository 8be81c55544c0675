import { useCallback } from 'react';
import { useNavigate } from 'react-router';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { t } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { TypeaheadResult } from '#typeahead/model.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { setOnboardingValue } from '#ui/page/onboarding/onboarding-values.ts';
import type { LaunchTrigger } from '../rows/omnibox-result.ts';
import type { Typeahead } from '../search/use-typeahead.ts';
import type { OmniboxSurface } from '../surface.ts';
import { noteUsedDemoSuggestion } from './demo-suggestions-used.ts';
import { inBackground, type LaunchContext } from './launch-context.ts';
import { launchRow } from './launch-row.ts';
import { hasOwnPage } from './own-pages.ts';

export interface LaunchOptions extends Pick<LaunchContext, 'attachedSources' | 'launchOverride'> {
  typeahead: Typeahead;
  surface: OmniboxSurface;
  handleTaggedSearchSubmit: (query: string) => void;
}

const log = tagged('Omnibox');

/** Opens rows, and says so when one doesn't open: the text is back then. */
export function useLaunch({
  typeahead,
  surface: { isLauncher },
  attachedSources,
  handleTaggedSearchSubmit,
  launchOverride,
}: LaunchOptions) {
  const navigate = useNavigate();
  const { searchAttemptSessionManager, searchSessionManager } = useAnalytics();
  const isChatInLauncher = useFeatureEnabled('vesk_2025_12_26_chat_in_launcher', false);
  const { search, setText, analytics } = typeahead;

  /** The context as it is at the time of the launch. */
  const createContext = useCallback((): LaunchContext => {
    const originatingSearchAttemptId = searchAttemptSessionManager.getSessionIdOrUndefined();
    const originatingSearchSessionId = searchSessionManager.getSessionIdOrUndefined();
    return {
      isLauncher,
      text: search.getState().text,
      setText,
      navigate,
      submitQuery: handleTaggedSearchSubmit,
      attachedSources,
      searchIds: {
        ...(originatingSearchAttemptId && { originatingSearchAttemptId }),
        ...(originatingSearchSessionId && { originatingSearchSessionId }),
      },
      isChatInPlace: isLauncher && isChatInLauncher && hasOwnPage('/chat'),
      launchOverride,
    };
  }, [
    isLauncher,
    search,
    setText,
    navigate,
    handleTaggedSearchSubmit,
    attachedSources,
    isChatInLauncher,
    launchOverride,
    searchAttemptSessionManager,
    searchSessionManager,
  ]);

  const launch = useCallback(
    async (row: TypeaheadResult, trigger: LaunchTrigger) => {
      const context = createContext();
      inBackground(getp('typeahead-search').registerHit(row.uuid));
      const notUpdated = 'Failed to update onboarding value:';
      inBackground(setOnboardingValue('dismissedQuerySuggestionBanner', false), notUpdated);
      const question = row.type === 'answer-suggestion' ? row.result.text : undefined;
      inBackground(noteUsedDemoSuggestion(row.uuid, question), notUpdated);
      analytics.qepLogResultOpen(row, trigger);
      try {
        await launchRow(row, context);
      } catch (error) {
        const kind = row.type === 'url-shortcut' ? 'URLShortcut' : `a row of type ${row.type}`;
        log.errorRemoteNoPii(`Failed to launch ${kind}`, error);
        // Whoever has typed on since then wants that.
        if (!search.getState().text) setText(context.text);
        showSnackbar({ title: t('control_center_missed_open_failed') });
      }
    },
    [createContext, analytics, search, setText],
  );
  return { launch, createContext };
}
