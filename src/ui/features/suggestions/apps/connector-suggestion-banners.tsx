import { useState } from 'react';
import { latePart } from '#ui/page/late-part.tsx';
import * as styles from './connector-suggestion-banners.css.ts';
import { useConnectorSuggestions } from './use-connector-suggestions.ts';

const ConnectorSuggestionBanner = latePart(
  async () => (await import('./connector-suggestion-banner.tsx')).ConnectorSuggestionBanner,
);

export interface ConnectorSuggestionBannersProps {
  /** The text that the user is typing. */
  promptText: string;
  /** The part of the app that shows the banners, for analytics. */
  featureLine?: 'assist' | 'omnibox';
  compact?: boolean;
}

/** Offers to connect the apps that somebody names. One that is closed stays away while this is there. */
export function ConnectorSuggestionBanners({
  promptText,
  featureLine = 'assist',
  compact = false,
}: ConnectorSuggestionBannersProps) {
  const [dismissed, setDismissed] = useState<ReadonlySet<string>>(new Set());
  const suggestions = useConnectorSuggestions(promptText, dismissed);
  if (suggestions.length === 0) return null;
  return (
    <div className={styles.group({ isCompact: compact })}>
      {suggestions.map((match) => (
        <ConnectorSuggestionBanner
          key={match.connectorType}
          match={match}
          featureLine={featureLine}
          onDismiss={() => setDismissed((before) => new Set([...before, match.connectorType]))}
        />
      ))}
    </div>
  );
}
