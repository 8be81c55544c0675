/*
 * Draws what surrounds the content of a window: providers, theme and global listeners, with a
 * crash boundary around the content alone. `Content` then picks one screen from the sign-in state,
 * the feature flags, the kind of window and whether it is being left. The order of its checks
 * matters, since several can hold at once.
 */
import { Provider as AtomProvider, getDefaultStore, useAtomValue } from 'jotai';
import { useEffect, useMemo, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { EnvironmentProvider } from '#runtime/environment-provider.tsx';
import { tagged } from '#runtime/logging/logger.ts';
import { AppThemeProvider } from '#ui/design/theme/app-theme-provider.tsx';
import { AppearanceContext } from '#ui/design/theme/appearance.ts';
import { useFeatureFlagsLoaded } from '#ui/page/flags/flag-store.ts';
import { SurveyIntegration } from '#ui/page/services/survey-integration.tsx';
import { AppAnimationContext } from '#ui/page/settings/app-animation-context.tsx';
import { useIsDarkMode, useReducedMotion } from '#ui/page/settings/use-appearance.ts';
import { useAuthStatus, useIsSignedIn } from '#ui/page/sign-in/sign-in.ts';
import './app-shell.css.ts';
import { QueryCachePersistenceProvider } from '#ui/page/queries/query-cache-persistence-provider.tsx';
import { Application } from './application.tsx';
import { CrashBoundary } from './crash-boundary.tsx';
import { DesktopDragBar } from './drag-bar.tsx';
import { BroadcastErrorListener } from './errors/broadcast-error-listener.tsx';
import { leavingAtom } from './exit/exit-clients.ts';
import { KeptWhileSaving } from './exit/kept-while-saving.tsx';
import { useNotedSignIn } from './login/last-sign-in.ts';
import { LauncherSignIn } from './login/launcher-sign-in.tsx';
import { LoginScreen } from './login/login-screen.tsx';
import { LoginSplash } from './login/login-splash.tsx';
import { LoadingStatus } from './pages/loading-status.tsx';
import { isLauncherWindow } from './start/window-kind.ts';
import { useLostFocus } from './state/use-lost-focus.ts';
import { VersionBanner } from './version-banner.tsx';
import { Win32TitleBar } from './win32-title-bar.tsx';

const log = tagged('app-shell');
/** Whatever holds up the sign-in screen: after this it shows. */
const WELCOME_LIMIT_MS = 10_000;

export interface AppShellProps {
  onFirstRender: () => void;
}

/** The root of each window: its look, and either the sign-in screen or the application. */
export function AppShell({ onFirstRender }: AppShellProps) {
  // These hooks run above the `AtomProvider` below, where jotai falls back to its default store;
  // handing that same store to the provider keeps both levels on the same atoms.
  const isDarkMode = useIsDarkMode();
  const hasReducedMotion = useReducedMotion();
  // Keeps the context value identical until one of the two flags changes, so its consumers don't
  // render again with each render of the shell.
  const appearance = useMemo(
    () => ({ isDarkMode, hasReducedMotion, AnimationContext: AppAnimationContext }),
    [isDarkMode, hasReducedMotion],
  );
  // Runs after the first commit, and again if the callback's identity changes, so callers should
  // pass a stable function.
  useEffect(onFirstRender, [onFirstRender]);
  useSelectionEndsWithField();
  useLostFocus();
  return (
    <AtomProvider store={getDefaultStore()}>
      <EnvironmentProvider>
        <QueryCachePersistenceProvider>
          <AppearanceContext value={appearance}>
            <AppThemeProvider>
              <Win32TitleBar />
              {/* The desktop gives the main window a frame. */}
              {isLauncherWindow && <DesktopDragBar height={16} />}
              <CrashBoundary>
                <Content />
              </CrashBoundary>
              <VersionBanner />
              <BroadcastErrorListener />
              <SurveyIntegration />
            </AppThemeProvider>
          </AppearanceContext>
        </QueryCachePersistenceProvider>
      </EnvironmentProvider>
    </AtomProvider>
  );
}

function Content() {
  const { t } = useTranslation();
  const status = useAuthStatus();
  const isSignedIn = useIsSignedIn();
  useNotedSignIn(isSignedIn);
  const areFlagsLoaded = useFeatureFlagsLoaded();
  const leaving = useAtomValue(leavingAtom);
  // Undefined until the login screen or the timer sets it. Undefined and false both let the
  // application through; only true holds it back.
  const [showWelcomeLoading, setShowWelcomeLoading] = useState<boolean>();
  // Holds only a failure to start the sign-in; an error during it comes through `status`.
  const [errorText, setErrorText] = useState('');
  useEffect(() => {
    // Counts from the first mount and isn't restarted when the login screen sets the state later.
    const timer = setTimeout(() => setShowWelcomeLoading(false), WELCOME_LIMIT_MS);
    return () => clearTimeout(timer);
  }, []);

  // Whoever comes next sees nothing of the former user, and the next start goes on from this page.
  if (leaving === 'logout' && !isLauncherWindow) return <LoginSplash stage="logging_out" />;
  // Comes before the general `leaving` check, so during an exit other than a logout the
  // application of a signed-in user stays mounted, and `KeptWhileSaving` with it.
  if (isSignedIn && areFlagsLoaded && !showWelcomeLoading) {
    return isLauncherWindow ? (
      <Application />
    ) : (
      <KeptWhileSaving>
        <Application />
      </KeptWhileSaving>
    );
  }
  if (leaving) return <LoadingStatus />;
  // Undefined means not known yet: the launcher stays blank until there is a clear false.
  if (isLauncherWindow) return isSignedIn === false && <LauncherSignIn />;
  const signIn = () => {
    // A new attempt drops the old failure, so the screen follows `status` again.
    setErrorText('');
    getp('vesk-auth')
      .authenticate()
      .catch((error: unknown) => {
        log.errorRemoteNoPii('The sign-in did not start', error);
        setErrorText(t('login_failed_message'));
      });
  };
  return (
    <LoginScreen
      status={errorText ? 'error' : status}
      errorText={errorText || (status === 'error' ? t('login_failed_message') : '')}
      onLogin={signIn}
      showWelcomeLoading={showWelcomeLoading}
      setShowWelcomeLoading={setShowWelcomeLoading}
    />
  );
}

/** Browsers leave text selected in a field that has lost the focus. */
function useSelectionEndsWithField(): void {
  useEffect(() => {
    const emptySelection = ({ target }: FocusEvent) => {
      const isField = target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement;
      if (isField) getSelection()?.removeAllRanges();
    };
    // Unlike `blur`, `focusout` bubbles up to the document, so one listener covers all fields.
    document.addEventListener('focusout', emptySelection);
    return () => document.removeEventListener('focusout', emptySelection);
  }, []);
}
