/*
 * Shows one app that the text names and lets the user connect it from there. The app's type is the
 * key to everything: the connector to connect, the shown name and the icon are all looked up by
 * it. Closing the banner and connecting successfully both end in onDismiss, and the parent then
 * leaves the app out.
 */
import { useAtomValue } from 'jotai';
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
import type { ConnectorSuggestion } from './use-connector-suggestions.ts';

export interface ConnectorSuggestionBannerProps {
  match: ConnectorSuggestion;
  featureLine: 'assist' | 'omnibox';
  onDismiss: () => void;
}

/** Offers to connect one app. */
export function ConnectorSuggestionBanner({
  match: { connectorType },
  featureLine,
  onDismiss,
}: ConnectorSuggestionBannerProps) {
  const { t } = useTranslation();
  // Undefined while the map has no such type. The banner still shows, since its name comes from
  // the registry, but a click then does nothing.
  const connector = useAtomValue(connectorsByTypeAtom).get(connectorType);
  const connect = useConnectConnector({ eventProps: { featureLine } });
  const appName = getConnectorRegistryEntry(connectorType).displayName;

  async function connectApp() {
    if (!connector) return;
    const { success, message } = await connect(connector);
    // The message is shown for success and failure alike. Only success dismisses, so after a
    // failure the banner stays and the user can try again.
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
