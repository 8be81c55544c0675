import { useEffect, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { useAnnounced } from '#ui/design/announce/use-announced.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { Snackbar } from '#ui/design/snackbar/snackbar.tsx';
import { Link } from '#ui/design/text/link.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { Title } from '#ui/design/text/title.tsx';
import { ThemeContainer } from '#ui/design/theme/theme-container.tsx';
import { ThemeProvider } from '#ui/design/theme/theme-provider.tsx';
import { ProductGlyph } from '#ui/icons/product-glyph.tsx';
import { exitApp } from '../exit/exit-clients.ts';
import * as styles from './login.css.ts';
import { loginSelectEvent, reportBeforeSignIn } from './report-before-sign-in.ts';

export type LoginStage = 'login' | 'logging_in' | 'error' | 'logging_out';

export interface LoginSplashProps {
  stage: LoginStage;
  /** Why the user is here, where that isn't plain. */
  subtitle?: string;
  errorText?: string;
  snackbarText?: string;
  onLogin?: () => void;
}

/** What people see first: one thing to do. */
export function LoginSplash({
  stage,
  subtitle,
  errorText = '',
  snackbarText = '',
  onLogin = () => {},
}: LoginSplashProps) {
  const { t } = useTranslation();
  const reason = subtitle ?? t('splash_page_subtitle');
  // The cloud may have ended the sign-in in the middle of something.
  useAnnounced(stage === 'login' ? `${t('splash_page_headline')}. ${reason}` : undefined);
  return (
    // The one page that looks the same for all.
    <ThemeProvider mode="bright">
      <ThemeContainer>
        <main className={styles.screen} data-testid="splash-page" data-stage={stage}>
          <div className={styles.content}>
            <ProductGlyph size={80} className={styles.glyph} />
            <Title tagName="h1" size="large" weightVariant="emphasized">
              {t('splash_page_headline')}
            </Title>
            <Text color="subtle">{reason}</Text>
            <LoginCallToAction stage={stage} errorText={errorText} onLogin={onLogin} />
          </div>
          <LoginFooter />
        </main>
        <LoginSnackbar snackbarText={snackbarText} />
      </ThemeContainer>
    </ThemeProvider>
  );
}

/** Stays until the page goes. */
function LoginSnackbar({ snackbarText }: { snackbarText: string }) {
  if (!snackbarText) return null;
  return (
    <Snackbar.Position>
      <Snackbar open timeout={0}>
        <Snackbar.Message>{snackbarText}</Snackbar.Message>
      </Snackbar>
    </Snackbar.Position>
  );
}

function LoginCallToAction({
  stage,
  errorText,
  onLogin,
}: Required<Pick<LoginSplashProps, 'stage' | 'errorText' | 'onLogin'>>) {
  const { t } = useTranslation();
  switch (stage) {
    case 'login':
      return (
        <div className={styles.action}>
          <LoginButton label={t('continue_to_log_in')} onLogin={onLogin} />
        </div>
      );
    case 'logging_in':
    case 'logging_out':
      return (
        <div className={styles.action} role="status">
          <Spinner />
          <Text color="faint">
            {t(
              stage === 'logging_in' ? 'logging_in_loading_message' : 'logging_out_loading_message',
            )}
          </Text>
        </div>
      );
    case 'error':
      return (
        <div className={styles.action}>
          <Text color="faint" role="alert">
            {errorText}
          </Text>
          <LoginButton label={t('logging_in_try_again')} onLogin={onLogin} />
        </div>
      );
  }
}

/** A second click would open a second tab of the browser. */
const REST_MS = 1000;

function LoginButton({ label, onLogin }: { label: string; onLogin: () => void }) {
  const [isResting, setIsResting] = useState(false);
  useEffect(() => {
    if (!isResting) return;
    const timer = setTimeout(() => setIsResting(false), REST_MS);
    return () => clearTimeout(timer);
  }, [isResting]);
  return (
    <Button
      variant="primary"
      size="xlarge"
      data-testid="signup-or-login-button"
      disabled={isResting}
      onClick={() => {
        setIsResting(true);
        reportBeforeSignIn(loginSelectEvent({ featureLine: 'onboarding' }));
        onLogin();
      }}
    >
      {label}
    </Button>
  );
}

function LoginFooter() {
  const { t } = useTranslation();
  const { privacyPolicyUrl } = buildSettings;
  return (
    <footer className={styles.footer}>
      {privacyPolicyUrl && (
        <Link href={privacyPolicyUrl} target="_blank" rel="noreferrer">
          {t('settings_privacy_policy')}
        </Link>
      )}
      {/* Without a tray there is no other way. */}
      <Button variant="transparent" size="small" onClick={() => void exitApp('quit')}>
        {t('quit_vesk')}
      </Button>
    </footer>
  );
}
