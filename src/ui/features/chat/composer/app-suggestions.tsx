/*
 * Hands the unsent text of a conversation to the connector suggestions while a feature flag is on,
 * and otherwise renders nothing.
 */
import { useAtomValue } from 'jotai';
import { memo } from 'react';
import { ConnectorSuggestionBanners } from '#ui/features/suggestions/entry.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { unsentTextAtom } from '../assistant/chat-state.ts';
import * as styles from './chat-composer.css.ts';

/** Above the field: apps that the user writes of and could connect. */
export const AppSuggestions = memo(function AppSuggestions({
  conversationId,
}: {
  conversationId: string;
}) {
  const text = useAtomValue(unsentTextAtom(conversationId));
  const isOn = useFeatureEnabled('context_engine_2026_04_22_connector_suggestion_banner', false);
  // Stays below both hooks, which have to run in the same order in every render.
  if (!isOn) return null;
  return (
    <div className={styles.suggestions}>
      <ConnectorSuggestionBanners promptText={text} />
    </div>
  );
});
