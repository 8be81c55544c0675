/*
 * Draws a row of logos in tiles, two on either side of a larger one in the middle.
 */
import type { ConnectorLogo } from '#ui/icons/connector-logos/connector-logo.tsx';
import { SlackLogo, VeskLogoBright } from '#ui/icons/connector-logos/drawn-logos.tsx';
import {
  GoogleCalendarLogo,
  GoogleDriveLogo,
  JiraLogo,
} from '#ui/icons/connector-logos/mark-logos.ts';
import * as styles from './scenes.css.ts';

/** The application among those that it knows. */
export function ConnectAsset() {
  return (
    <div className={styles.apps}>
      <App logo={SlackLogo} />
      <App logo={GoogleDriveLogo} />
      <span className={styles.ownApp}>
        <VeskLogoBright size={32} />
      </span>
      <App logo={JiraLogo} />
      <App logo={GoogleCalendarLogo} />
    </div>
  );
}

/**
 * The prop is renamed with a capital letter because JSX takes a lower-case tag for an HTML
 * element. The logo of 20 pixels sits in a tile of 36.
 */
function App({ logo: Logo }: { logo: ConnectorLogo }) {
  return (
    <span className={styles.app}>
      <Logo size={20} />
    </span>
  );
}
