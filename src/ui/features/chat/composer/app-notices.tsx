/*
 * Stacks the banner for connections that sync above the suggestions of connectors, which a feature
 * flag turns on and which follow the unsent text of the conversation.
 */
import { useAtomValue } from 'jotai';
import { memo } from 'react';
import { ConnectorSuggestionBanners } from '#ui/features/suggestions/entry.ts';
import { ConnectionSyncBanner } from '#ui/features/sync-banner/entry.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { unsentTextAtom } from '#ui/thread/prompt/unsent-text.ts';
import * as styles from './chat-composer.css.ts';

/** Above the field: apps that are still being read, and those that the user writes of and could connect. */
export const AppNotices = memo(function AppNotices({ conversationId }: { conversationId: string }) {
  const isOn = useFeatureEnabled('context_engine_2026_04_22_connector_suggestion_banner', false);
  return (
    <div className={styles.notices}>
      <ConnectionSyncBanner surface="chat" />
      {isOn && <Suggestions conversationId={conversationId} />}
    </div>
  );
});

/**
 * A component of its own, so that the text is subscribed to only while the flag is on, and typing
 * renders the suggestions again without the sync banner.
 */
function Suggestions({ conversationId }: { conversationId: string }) {
  return <ConnectorSuggestionBanners promptText={useAtomValue(unsentTextAtom(conversationId))} />;
}
