/*
 * Draws a picture of app logos that sit on two rings around the product glyph. The table gives
 * each logo as a distance and a direction, and the component turns these into horizontal and
 * vertical pixel offsets, which reach the stylesheet as inline variables. The distances have to
 * fit the rings: circles 264 and 444 pixels wide have radii of 132 and 222, so a ring and its
 * logos must be resized together.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { inlineVars } from '#ui/design/tokens/map-style-props.ts';
import { SlackLogo } from '#ui/icons/connector-logos/drawn-logos.tsx';
import {
  AsanaLogo,
  FigmaLogo,
  GoogleDriveLogo,
  JiraLogo,
  MiroLogo,
  SalesforceLogo,
} from '#ui/icons/connector-logos/mark-logos.ts';
import { NotionLogo, ZoomLogo } from '#ui/icons/connector-logos/outline-logos.ts';
import { ProductGlyph } from '#ui/icons/product-glyph.tsx';
import * as styles from './scenes.css.ts';

/** Logo, distance from the middle in pixels, and direction in degrees. */
const apps = [
  [SlackLogo, 132, -142],
  [NotionLogo, 132, -28],
  [GoogleDriveLogo, 132, 84],
  [FigmaLogo, 222, -84],
  [JiraLogo, 222, 8],
  [ZoomLogo, 222, 52],
  [MiroLogo, 222, 116],
  [SalesforceLogo, 222, 158],
  [AsanaLogo, 222, 204],
] as const;

/** Work apps that come together around the product. */
export function AppsScene() {
  const { t } = useTranslation();
  return (
    <div className={styles.orbits} role="img" aria-label={t('onboarding_app_standalone_asset_alt')}>
      <span className={styles.orbit} style={{ width: 264, height: 264 }} />
      <span className={styles.orbit} style={{ width: 444, height: 444 }} />
      <span className={styles.product}>
        <ProductGlyph size={48} />
      </span>
      {apps.map(([Logo, distance, degrees], place) => {
        // Math.cos and Math.sin take radians. Google Drive, at 84 degrees and 132 pixels, gets
        // offsets of about 14px and 131px; Slack, at -142 degrees, gets about -104px and -81px.
        const angle = (degrees / 180) * Math.PI;
        // The angle is the React key, so no two logos may share one, even on different rings. The
        // delays start at 0ms and reach 480ms for the ninth logo.
        return (
          <span
            key={degrees}
            className={styles.app}
            style={{
              ...inlineVars({
                [styles.left]: `${Math.cos(angle) * distance}px`,
                [styles.top]: `${Math.sin(angle) * distance}px`,
              }),
              animationDelay: `${place * 60}ms`,
            }}
          >
            <Logo size={26} />
          </span>
        );
      })}
    </div>
  );
}
