/*
 * Shows the prompt that precedes the sign-in on the page of an app, and reports when it is shown,
 * confirmed or closed. The caller owns the progress: it gets onConnect and onCancel, and answers
 * with isLoading, which turns the button to its loading state and can swap the facts for a preview
 * of permissions. The links to help pages and the fact about AI are exported for other prompts to
 * use.
 */
import { ShieldCheck, SquareCheckBig } from 'lucide-react';
import { type ReactNode, useEffect } from 'react';
import { TranslatedText } from '#i18n/translated-text.tsx';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { Sparkles } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Link } from '#ui/design/text/link.tsx';
import { GoogleCalendarLogo, GoogleDriveLogo } from '#ui/icons/connector-logos/mark-logos.ts';
import { GmailLogo } from '#ui/icons/connector-logos/outline-logos.ts';
import { helpLinks } from './help-links.ts';
import { PromptDialog, type PromptFact, PromptFacts } from './prompt-dialog.tsx';
import { usePromptReporter } from './prompt-events.ts';
import * as styles from './prompts.css.ts';
import { useFocusWhileBusy } from './use-focus-while-busy.ts';

const TickedBox = createGlyph(SquareCheckBig);
const Shield = createGlyph(ShieldCheck);

export interface GenericConnectPromptProps {
  onConnect: () => unknown;
  onCancel: () => void;
  /**
   * Set by the caller once onConnect has been called. The prompt has no state of its own for this
   * and doesn't wait for what onConnect returns.
   */
  isLoading: boolean;
  connectorName: string;
  /** 34 px. */
  connectorIcon: ReactNode;
  /** Shows meanwhile what the user has to tick on the page of the app. */
  showPermissionsPreview?: boolean;
  /**
   * Goes into the reported events and is not displayed.
   */
  veskConnectorId: string;
}

/** Tells what will happen on the page of an app, and what we do with what is there. */
export function GenericConnectPrompt({
  onConnect,
  onCancel,
  isLoading,
  connectorName,
  connectorIcon,
  showPermissionsPreview = false,
  veskConnectorId,
}: GenericConnectPromptProps) {
  const { t } = useTranslation();
  const report = usePromptReporter();
  // Reports on mounting and again if the id changes. Renders caused by isLoading add no event as
  // long as report keeps its identity. The arrow passes on what report returns, which is
  // undefined, so React gets no cleanup function.
  useEffect(() => report('show', veskConnectorId), [report, veskConnectorId]);
  // A button that can't be pressed is a poor place for the keyboard focus, so the hook follows the
  // loading state and the focus stays within the dialog.
  useFocusWhileBusy(isLoading);
  return (
    <PromptDialog
      testId="generic-connect-prompt"
      titleId="generic-connect-prompt-title"
      icon={connectorIcon}
      title={t('generic_connect_title', { connectorName })}
      onClose={() => {
        // Reported first, because the caller's onCancel may unmount the prompt.
        report('cancel', veskConnectorId);
        onCancel();
      }}
    >
      {showPermissionsPreview && isLoading ? (
        <PermissionsPreview />
      ) : (
        <ConnectFacts connectorName={connectorName} />
      )}
      <Button
        variant="primary"
        size="xlarge"
        fullWidth
        isLoading={isLoading}
        onClick={() => {
          report('connect', veskConnectorId);
          onConnect();
        }}
      >
        {t('connect')}
      </Button>
    </PromptDialog>
  );
}

/**
 * The hook useAiFact is called inside the array of facts. That works because it runs on each
 * render and in the same place; behind a condition it would break the order of hooks.
 */
function ConnectFacts({ connectorName }: { connectorName: string }) {
  const { t } = useTranslation();
  return (
    <PromptFacts
      facts={[
        {
          icon: TickedBox,
          title: t('generic_connect_sign_in_title', { connectorName }),
          text: t('generic_connect_sign_in_subtitle'),
        },
        {
          icon: Shield,
          title: t('generic_connect_permissions_title'),
          text: (
            <>
              {t('generic_connect_permissions_subtitle')}{' '}
              <HelpLink to="privacy">{t('generic_connect_permissions_link')}</HelpLink>
            </>
          ),
        },
        useAiFact(),
      ]}
    />
  );
}

/**
 * Returns a fact as data for PromptFacts, not an element. As it uses a hook for its texts, it must
 * be called while a component renders.
 */
export function useAiFact(): PromptFact {
  const { t } = useTranslation();
  return {
    icon: Sparkles,
    title: t('generic_connect_ai_title'),
    text: (
      <>
        {t('generic_connect_ai_subtitle')}{' '}
        <HelpLink to="aiPrinciples">{t('generic_connect_ai_link')}</HelpLink>
      </>
    ),
  };
}

/** Opens in the user's browser. */
export function HelpLink({ to, children }: { to: keyof typeof helpLinks; children?: ReactNode }) {
  // With noreferrer the opened page learns neither the address it was opened from nor gets a
  // handle on this window.
  return (
    <Link href={helpLinks[to]} target="_blank" rel="noreferrer" display="inline">
      {children}
    </Link>
  );
}

/**
 * The boxes are a picture only and hidden from screen readers, so the sentence above them has to
 * carry the meaning. The shorthand object gives each logo its own name as a key: GoogleDriveLogo
 * yields the pair of 'GoogleDriveLogo' and the component to render.
 */
function PermissionsPreview() {
  return (
    <>
      <p className={styles.subtitle}>
        <TranslatedText i18nKey="generic_connect_loading_subtitle" components={{ bold: <b /> }} />
      </p>
      <div className={styles.boxes} aria-hidden="true">
        {Object.entries({ GoogleDriveLogo, GmailLogo, GoogleCalendarLogo }).map(([name, Logo]) => (
          <span key={name} className={styles.box}>
            <Logo />
            <span className={styles.line} />
            <UIIcon src={TickedBox} />
          </span>
        ))}
      </div>
    </>
  );
}
