/*
 * Decides whether the settings page shows a banner for the browser extension and the desktop
 * application, and fills it. The decision joins four sources: the stored dismissal, the offer for
 * the current browser, the answer of findPlaces and the environment. The banner stays away until
 * findPlaces has answered, so it doesn't flash up for users who have everything. All hooks run
 * before the early returns, as React needs the same hooks in each render.
 */
import { useQuery } from '@tanstack/react-query';
import { is_supported_mobile_browser } from '#analytics/events/browser-detection.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { useEnvironmentContext } from '#runtime/environment-provider.tsx';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { Button } from '#ui/design/button/button.tsx';
import { CircleCheck } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import {
  openBrowserExtensionStore,
  useBrowserExtensionInstallOffer,
} from '#ui/features/connectors/entry.ts';
import { ProductGlyph } from '#ui/icons/product-glyph.tsx';
import { DurationDismissPolicy } from '#ui/page/onboarding/dismiss-policies.ts';
import { useDismissableModule } from '#ui/page/onboarding/use-dismissable-module.ts';
import * as styles from './feature-banner.css.ts';
import { FeatureBanner } from './feature-banner.tsx';

const forThreeDays = new DurationDismissPolicy('3d');

/** Invites users to the places where they don't have the product yet. */
export function SettingsBanner() {
  const { t } = useTranslation();
  const { dismissed, setDismissed } = useDismissableModule('dismissedSettingsBanner', forThreeDays);
  const { extensionInfo: offer } = useBrowserExtensionInstallOffer(true);
  const { data: places } = useQuery({
    queryKey: ['product-places'],
    queryFn: findPlaces,
    // Whoever comes back from the browser may have installed the extension there.
    staleTime: 0,
  });
  const { isDesktop } = useEnvironmentContext();
  // No banner is drawn while places is unset, so these defaults don't reach the screen. They lean
  // towards having everything already.
  const hasExtension = places?.hasExtension ?? true;
  // Running inside the desktop application is proof enough, whatever first login is stored.
  const usesDesktop = isDesktop || (places?.usesDesktop ?? true);
  // Neither can be had on a phone.
  if (is_supported_mobile_browser()) return null;
  // With the desktop in use, no extension and an offer, the last test is true && (false || false),
  // so the banner shows. Once the extension is enabled it is true && (true || false), and the
  // banner goes. Where the desktop isn't in use the test is false, so the banner shows even
  // without an offer for the extension.
  if (dismissed || !places || (usesDesktop && (hasExtension || !offer))) return null;
  // Marks what the user already has. The button beside it still works.
  const check = <UIIcon src={CircleCheck} size="small" className={styles.done} />;
  return (
    <FeatureBanner
      featureBannerType="settings"
      veskActionSurface="settings_page"
      title={t('settings_banner_title')}
      description={t('settings_banner_message')}
      primaryAsset={
        <>
          <ProductGlyph size={40} /> {offer?.iconLarge}
        </>
      }
      onDismiss={() => void setDismissed(true)}
      actions={
        <>
          {offer && (
            <Button
              variant="outline"
              size="small"
              {...(hasExtension && { withIconStart: check })}
              onClick={openBrowserExtensionStore}
            >
              {t('extension_call_to_action')}
            </Button>
          )}
          <Button
            variant="outline"
            size="small"
            {...(usesDesktop && { withIconStart: check })}
            onClick={() => openExternalUrl(buildSettings.successorDesktopUrl)}
          >
            {t('desktop_app_call_to_action')}
          </Button>
        </>
      }
    />
  );
}

/** Our own windows can't see what the user's browser has. */
async function findPlaces(): Promise<{ hasExtension: boolean; usesDesktop: boolean }> {
  // Both are asked at once. If either fails the query fails too, and without an earlier answer
  // there is no banner.
  const [extensions, firstLogin] = await Promise.all([
    getp('pelloc-browser-data').getVeskExtensionStatus(),
    getp('onboarding').getFirstLoginTime('desktop'),
  ]);
  // One enabled entry is enough, and an empty list means no extension. A first login that is
  // missing or zero counts as no use of the desktop.
  return { hasExtension: extensions.some(({ isEnabled }) => isEnabled), usesDesktop: !!firstLogin };
}
