/*
 * Decides whether the start page offers a link for going on at a computer, then draws that offer.
 * The outer component checks surface, path and browser; the inner one joins the stored dismissal
 * with the hook that sends the mail. Showing and dismissing are reported here, while the events of
 * sending come from the hook with the same extra properties.
 */
import { useEffect, useEffectEvent } from 'react';
import { useLocation } from 'react-router';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { is_supported_mobile_browser } from '#analytics/events/browser-detection.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getEnvironmentContext } from '#runtime/environment.ts';
import { Banner } from '#ui/design/banner/banner.tsx';
import { Button } from '#ui/design/button/button.tsx';
import { Snackbar } from '#ui/design/snackbar/snackbar.tsx';
import { DurationDismissPolicy } from '#ui/page/onboarding/dismiss-policies.ts';
import { useDismissableModule } from '#ui/page/onboarding/use-dismissable-module.ts';
import {
  type MagicLinkState,
  useDesktopHandoffMagicLink,
} from './use-desktop-handoff-magic-link.ts';

const forADay = new DurationDismissPolicy('24h');
const startPage = { veskActionSurface: 'start_page' };

const labels = {
  initial: 'magic_link_cta_label_send',
  sending: 'magic_link_cta_label_sending',
  attempted: 'magic_link_cta_label_resend',
} as const satisfies Record<MagicLinkState, string>;

/** Tells those who open the web application on a phone that there is more of it on a computer. */
export function DesktopHandoffBanner() {
  const isOnWeb = getEnvironmentContext()?.surface === 'web';
  const { pathname } = useLocation();
  const isOffered = isOnWeb && pathname === '/' && is_supported_mobile_browser();
  // The offer is a component of its own, so its hooks run and 'shown' is reported only while the
  // conditions hold.
  return isOffered && <HandoffOffer />;
}

function HandoffOffer() {
  const { t } = useTranslation();
  const { reportQepEvent } = useAnalytics();
  const { dismissed, setDismissed } = useDismissableModule(
    'dismissedDesktopHandoffBanner',
    forADay,
  );
  const { emailState, handleSendMagicLink, handleSnackbarClose, snackbarContent, snackbarOpen } =
    useDesktopHandoffMagicLink({ qepProperties: startPage });
  const tell = (action: 'shown' | 'dismiss') =>
    reportQepEvent({
      class: 'vesk',
      action,
      object: 'desktop_handoff_banner',
      properties: { featureLine: 'onboarding', ...startPage },
    });
  // tell is a new function in each render. As an effect event it can stay out of the dependencies,
  // so a render alone doesn't report the banner as shown again.
  const tellShown = useEffectEvent(() => tell('shown'));
  useEffect(() => {
    if (!dismissed) tellShown();
  }, [dismissed]);
  // Comes after the hooks, which React needs to be called in the same order in each render. It
  // takes the snackbar away too.
  if (dismissed) return null;
  return (
    <>
      <Banner
        type="attention"
        borderRadius="None"
        withCloseButton={t('close')}
        onRequestClose={() => {
          tell('dismiss');
          void setDismissed(true);
        }}
      >
        <Banner.Message>{t('post_onboarding_desktop_handoff_banner_message')}</Banner.Message>
        <Banner.Actions>
          <Button
            variant="transparent"
            isLoading={emailState === 'sending'}
            aria-label={t(labels[emailState])}
            onClick={(event) => {
              event.preventDefault();
              // A rejected request needs no catch here: the hook turns it into the snackbar's
              // error text.
              void handleSendMagicLink();
            }}
          >
            {t(labels[emailState])}
          </Button>
        </Banner.Actions>
      </Banner>
      {snackbarContent && (
        <Snackbar.Position>
          <Snackbar open={snackbarOpen} onRequestClose={handleSnackbarClose}>
            <Snackbar.Tone tone={snackbarContent.variant === 'error' ? 'alert' : 'success'} />
            <Snackbar.Content>
              <Snackbar.Message>{snackbarContent.message}</Snackbar.Message>
            </Snackbar.Content>
          </Snackbar>
        </Snackbar.Position>
      )}
    </>
  );
}
