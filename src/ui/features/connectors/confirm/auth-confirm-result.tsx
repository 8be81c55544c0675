/*
 * Draws the end of a sign-in and reports when it is shown and dismissed. The form for a named app
 * only fills in a title and a picture and then goes through the general one, so layout, button and
 * events are the same for both. What dismissing does is left to the caller.
 */
import { Plug } from 'lucide-react';
import { type ReactNode, Suspense, useEffect } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Title } from '#ui/design/text/title.tsx';
import { AppPair, PairLink } from '../parts/app-pair.tsx';
import * as styles from './auth-confirm-page.css.ts';

/**
 * Made once for the module: a component created anew on each render would be mounted anew each
 * time.
 */
const PlugSign = createGlyph(Plug);

export interface AuthConfirmResultProps {
  illustration: ReactNode;
  title: string;
  description: string;
  onDismiss: () => void;
}

/** How connecting an app has ended. */
export function AuthConfirmResult(props: AuthConfirmResultProps) {
  return (
    <Suspense fallback={null}>
      <Result {...props} />
    </Suspense>
  );
}

/**
 * Apart from AuthConfirmResult because a component can't be caught by a boundary that it renders
 * itself. Whatever suspends in here shows nothing until it is ready.
 */
function Result({ illustration, title, description, onDismiss }: AuthConfirmResultProps) {
  const { t } = useTranslation();
  const { reportQepEvent } = useAnalytics();
  // Runs after mounting, so nothing is reported while the fallback stands in. A new reportQepEvent
  // would report again.
  useEffect(() => {
    reportQepEvent(event('show'));
  }, [reportQepEvent]);
  return (
    <main className={styles.panel}>
      {illustration}
      <Title tagName="h1" size="medium" weightVariant="emphasized" className={styles.title}>
        {title}
      </Title>
      <p className={styles.description}>{description}</p>
      <Button
        variant="primary"
        size="xlarge"
        fullWidth
        onClick={() => {
          // Reported first, since dismissing may close the window or leave the page.
          reportQepEvent(event('dismiss'));
          onDismiss();
        }}
      >
        {t('connector_close_window')}
      </Button>
    </main>
  );
}

const event = (action: string) => ({
  class: 'vesk',
  action,
  object: 'auth_confirm',
  properties: { featureLine: 'connector' },
});

export interface AuthConfirmConnectorResultProps {
  icon: ReactNode;
  appName: string;
  onDismiss: () => void;
}

/** The same for an app that we can name. */
export function AuthConfirmConnectorResult({
  icon,
  appName,
  onDismiss,
}: AuthConfirmConnectorResultProps) {
  // The name goes into the title, as in "Asana is now connected"; the description is the one that
  // an app without a name gets.
  const { t } = useTranslation();
  return (
    <AuthConfirmResult
      illustration={<AppPair middle={<PairLink state="success" />}>{icon}</AppPair>}
      title={t('connector_now_connected', { appName })}
      description={t('connector_connected')}
      onDismiss={onDismiss}
    />
  );
}

/** Vesk and an app without a name. */
export function ResultIllustration({ state }: { state: 'success' | 'failure' }) {
  return (
    <AppPair middle={<PairLink state={state} />}>
      <UIIcon src={PlugSign} size="large" />
    </AppPair>
  );
}
