/*
 * Renders a button that reports the click, asks the auth service for a login path and then
 * navigates to it.
 */
import { useNavigate } from 'react-router';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { Button } from '#ui/design/button/button.tsx';
import { signInFromStackEvent, useStackEventReporter } from '#ui/features/stacks/entry.ts';
import { useStackPage } from '../page/stack-page-context.ts';

const log = tagged('stack-nav-bar');

/** For visitors of a public stack. Signing in leads back to it. */
export function SignInButton() {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const report = useStackEventReporter(useStackPage().stack);
  async function signIn() {
    // Reported before the path is requested, so the click counts even if the rest fails.
    report(signInFromStackEvent({ actionSurfaceComponent: 'stack_header', featureLine: 'stacks' }));
    try {
      // Stands inside the `try`, so that a failure to get the service is logged just like a failed
      // path request or navigation.
      const service = getp('vesk-auth');
      const reason = { registration_reason: 'vesk_shared_stack' };
      await navigate(await service.getLoginPathWithReturnRedirectURLParam(reason));
    } catch (error) {
      // The error goes no further, so the button stays and can be pressed again.
      log.errorRemoteNoPii('No way to sign in for a stack', error);
    }
  }
  return (
    <Button variant="opacity" onClick={() => void signIn()}>
      {t('sign_in')}
    </Button>
  );
}
