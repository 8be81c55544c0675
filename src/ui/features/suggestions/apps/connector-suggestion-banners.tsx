import { useAtomValue } from 'jotai';
import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Banner } from '#ui/design/banner/banner.tsx';
import { Button } from '#ui/design/button/button.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import {
  connectorsByTypeAtom,
  getConnectorRegistryEntry,
  useConnectConnector,
} from '#ui/features/connectors/entry.ts';
import { ConnectorIcon } from '#ui/features/results/entry.ts';
import * as styles from './connector-suggestion-banners.css.ts';
import { type ConnectorSuggestion, useConnectorSuggestions } from './use-connector-suggestions.ts';

export interface ConnectorSuggestionBannersProps {
  /** The text that is being typed. */
  promptText: string;
  /** Where, for analytics. */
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

interface ConnectorSuggestionBannerProps {
  match: ConnectorSuggestion;
  featureLine: 'assist' | 'omnibox';
  onDismiss: () => void;
}

function ConnectorSuggestionBanner({
  match: { connectorType },
  featureLine,
  onDismiss,
}: ConnectorSuggestionBannerProps) {
  const { t } = useTranslation();
  const connector = useAtomValue(connectorsByTypeAtom).get(connectorType);
  const connect = useConnectConnector({ eventProps: { featureLine } });
  const appName = getConnectorRegistryEntry(connectorType).displayName;

  async function connectApp() {
    if (!connector) return;
    const { success, message } = await connect(connector);
    showSnackbar({ title: message });
    if (success) onDismiss();
  }

  return (
    <Banner
      role="status"
      withLeftIcon={false}
      withCloseButton={t('close')}
      onRequestClose={onDismiss}
    >
      <Banner.Message>
        <span className={styles.message}>
          <ConnectorIcon connectorName={connectorType} size={20} />
          {t('connector_suggestion_banner_message', { appName })}
        </span>
      </Banner.Message>
      <Banner.Actions>
        <Button variant="borderless" size="small" onClick={connectApp}>
          {t('connect')}
        </Button>
      </Banner.Actions>
    </Banner>
  );
}
