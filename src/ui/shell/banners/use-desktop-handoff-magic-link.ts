/*
 * Sends the magic link and keeps the state that a caller needs to draw a button and a snackbar for
 * it. A send runs from the 'start' event through the request and ends with 'success', 'failed' or
 * 'canceled'. The state changes that follow the request happen only while the user interface is
 * still shown.
 */
import { useCallback, useRef, useState } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { useIsShown } from '#ui/page/use-is-shown.ts';

/**
 * 'attempted' follows a failure as well as a success, so the button can offer to resend in both
 * cases.
 */
export type MagicLinkState = 'initial' | 'sending' | 'attempted';

export interface DesktopHandoffMagicLinkOptions {
  /** Added to each event, such as where the link was asked for. */
  qepProperties?: Readonly<Record<string, unknown>>;
}

/** E-mails users a link with which they go on at a computer. */
export function useDesktopHandoffMagicLink({ qepProperties }: DesktopHandoffMagicLinkOptions = {}) {
  const { t } = useTranslation();
  const { reportQepEvent } = useAnalytics();
  const email = useAccount()?.email;
  const [emailState, setEmailState] = useState<MagicLinkState>('initial');
  const [snackbarOpen, setSnackbarOpen] = useState(false);
  const [snackbarContent, setSnackbarContent] = useState<{
    message: string;
    variant: 'success' | 'error';
  }>();
  // A ref changes at once, whereas emailState stays the same within a render's closure; two quick
  // presses could otherwise both send.
  const isSending = useRef(false);
  const isShown = useIsShown();

  const handleSendMagicLink = async () => {
    if (isSending.current) return;
    isSending.current = true;
    setEmailState('sending');
    setSnackbarOpen(false);
    const tell = (eventState: 'start' | 'success' | 'failed' | 'canceled') =>
      reportQepEvent({
        class: 'vesk',
        action: 'send',
        object: 'magic_link',
        properties: { ...qepProperties, featureLine: 'onboarding', eventState },
      });
    tell('start');
    // Both outcomes become a value, undefined or an Error, so the lines below run after a rejected
    // request too.
    const failure = await getp('hvk-api')
      .callApiV2('veskGrowthSendDesktopHandoffEmail')
      .then(() => undefined, ensureErrorObject);
    isSending.current = false;
    // Read after the wait, since the user may have left in the meantime. In that case a failure
    // isn't logged and no snackbar opens.
    if (!isShown.current) {
      tell('canceled');
      return;
    }
    if (failure) reportLogOnlyError(failure, 'Desktop handoff email send failed');
    tell(failure ? 'failed' : 'success');
    setEmailState('attempted');
    const sent = email
      ? t('magic_link_snackbar_msg_sent_to_email', { email })
      : t('magic_link_snackbar_msg_sent');
    setSnackbarContent(
      failure
        ? { message: t('magic_link_snackbar_msg_try_again'), variant: 'error' }
        : { message: sent, variant: 'success' },
    );
    setSnackbarOpen(true);
  };
  const handleSnackbarClose = useCallback(() => setSnackbarOpen(false), []);
  return { emailState, handleSendMagicLink, handleSnackbarClose, snackbarContent, snackbarOpen };
}
