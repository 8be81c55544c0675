import { useSetAtom } from 'jotai';
import { useEffect, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { withTimeLimit } from '#runtime/time-limit.ts';
import { isFromSignInAtom, type SignInStatus } from '#ui/page/sign-in/sign-in.ts';
import { attemptDesktopAutoLogin } from './attempt-desktop-auto-login.ts';
import { hasSignInEndedByItself } from './last-sign-in.ts';
import { LoginSplash, type LoginStage } from './login-splash.tsx';
import { useNetworkAwarenessCheck } from './network-checks.tsx';
import { WelcomeAnimationScreen } from './welcome-animation-screen.tsx';

const log = tagged('login-screen');
const AUTO_LOGIN_LIMIT_MS = 3000;

export interface LoginScreenProps {
  status: SignInStatus;
  errorText: string;
  onLogin: () => void;
  /** Undefined until it is known whether the welcome is to be played. */
  showWelcomeLoading: boolean | undefined;
  setShowWelcomeLoading: (shows: boolean) => void;
}

/** Shown while nobody is signed in, or while that is being settled. */
export function LoginScreen({
  status,
  errorText,
  onLogin,
  showWelcomeLoading,
  setShowWelcomeLoading,
}: LoginScreenProps) {
  const { t } = useTranslation();
  const networkNotice = useNetworkAwarenessCheck();
  const [autoLogin, setAutoLogin] = useState<'idle' | 'in_progress' | 'done'>('idle');
  const stage = autoLogin === 'in_progress' ? 'logging_in' : stageOf(status);
  const setIsFromSignIn = useSetAtom(isFromSignInAtom);
  useEffect(() => {
    if (stage === 'login') setIsFromSignIn(true);
  }, [stage, setIsFromSignIn]);

  useEffect(() => {
    if (stage !== 'login' || autoLogin !== 'idle') return;
    log.infoRemoteNoPii('Auto-login: Attempting desktop auto-login');
    setAutoLogin('in_progress');
    setShowWelcomeLoading(true);
    withTimeLimit(attemptDesktopAutoLogin(), AUTO_LOGIN_LIMIT_MS, 'timeout')
      .then(
        (isSignedIn) => {
          log.infoRemoteNoPii(
            `Auto-login: Desktop auto-login ${isSignedIn ? 'successful' : 'not possible'}`,
          );
          if (!isSignedIn) setShowWelcomeLoading(false);
        },
        (error: unknown) => {
          log.warnRemoteNoPii('Auto-login: Desktop auto-login failed', error);
          setShowWelcomeLoading(false);
        },
      )
      .then(() => setAutoLogin('done'));
  }, [stage, autoLogin, setShowWelcomeLoading]);

  return (
    <>
      {showWelcomeLoading && (
        <WelcomeAnimationScreen onAnimationComplete={() => setShowWelcomeLoading(false)} />
      )}
      {showWelcomeLoading === false && (
        <LoginSplash
          stage={stage}
          errorText={errorText}
          {...(stage === 'login' && hasSignInEndedByItself() && { subtitle: t('login_has_ended') })}
          onLogin={onLogin}
        />
      )}
      {networkNotice}
    </>
  );
}

function stageOf(status: SignInStatus): LoginStage {
  if (status === 'error') return 'error';
  return status === 'finishing' || status === 'complete' || status === 'initializing'
    ? 'logging_in'
    : 'login';
}
