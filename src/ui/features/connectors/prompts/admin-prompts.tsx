/*
 * Shows what an administrator has to do before an app can be connected. The two exported prompts
 * supply the logo, the texts, a fact with help links and a button that leads out of Vesk; the
 * shared `AdminPrompt` puts these into a dialog and adds the button to continue. Continuing
 * doesn't check whether the administrator has acted: it just calls `onContinue`, and closing the
 * dialog calls `onCancel`.
 */
import type { ReactNode } from 'react';
import { TranslatedText } from '#i18n/translated-text.tsx';
import { useTranslation } from '#i18n/use-translation.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Info } from '#ui/design/icons/component-glyphs.ts';
import { External } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { AppIcon } from '../parts/app-icon.tsx';
import { HelpLink } from './generic-connect-prompt.tsx';
import { getMondayInstallUrl, helpLinks } from './help-links.ts';
import { PromptDialog, PromptFacts } from './prompt-dialog.tsx';
import * as styles from './prompts.css.ts';

export interface AdminPromptProps {
  /**
   * `ConnectPromptSwitch` closes the prompt here and then starts to connect.
   */
  onContinue: () => void;
  onCancel: () => void;
}

/** Nobody can connect Monday before its administrator has allowed us there. */
export function MondayAdminPrompt(props: AdminPromptProps) {
  // The install address is asked for on the click, not while rendering. Opening it leaves the
  // dialog as it is, so the user can come back and continue.
  const { t } = useTranslation();
  return (
    <AdminPrompt
      {...props}
      icon={<AppIcon type="custom.monday" size={34} />}
      title={t('monday_connect_title')}
      titleId="monday-connector-prompt-modal-title"
      subtitle={t('monday_connect_subtitle')}
      factTitle={t('monday_connect_error_title')}
      fact={
        <TranslatedText
          i18nKey="monday_connect_error_subtitle"
          components={{
            adminLink: <HelpLink to="mondayAdmin" />,
            setupLink: <HelpLink to="mondaySetup" />,
          }}
        />
      }
    >
      <Button {...quiet} onClick={() => openExternalUrl(getMondayInstallUrl())}>
        {t('monday_admin_button')}
      </Button>
    </AdminPrompt>
  );
}

/** The same for Salesforce. */
export function SalesforceAdminPrompt(props: AdminPromptProps) {
  // Here the second button leads to a help page instead of an install page, and has an icon for
  // the way out.
  const { t } = useTranslation();
  return (
    <AdminPrompt
      {...props}
      icon={<AppIcon type="salesforce" size={38} />}
      title={t('salesforce_connect_title')}
      titleId="salesforce-connector-prompt-modal-title"
      subtitle={t('salesforce_connect_subtitle')}
      factTitle={t('salesforce_connect_error_title')}
      fact={
        <TranslatedText
          i18nKey="salesforce_connect_error_subtitle"
          components={{
            adminLink: <HelpLink to="salesforceAdmin" />,
            setupLink: <HelpLink to="salesforceSetup" />,
          }}
        />
      }
    >
      <Button
        {...quiet}
        withIconEnd={<UIIcon src={External} />}
        onClick={() => openExternalUrl(helpLinks.salesforce)}
      >
        {t('salesforce_open_help_center')}
      </Button>
    </AdminPrompt>
  );
}

/**
 * Shared by the second buttons of both prompts, so that they look alike beneath the primary one.
 * It may stand below the components because they read it when they render, after the module has
 * run. `as const` keeps the values literal, as props with a fixed set of choices need them.
 */
const quiet = {
  variant: 'borderless',
  size: 'large',
  fullWidth: true,
  className: styles.secondary,
} as const;

/**
 * Adds to the two callbacks what differs from app to app.
 */
interface AdminPromptContents extends AdminPromptProps {
  icon: ReactNode;
  title: string;
  titleId: string;
  subtitle: string;
  /** What the administrator has to do. */
  factTitle: string;
  /**
   * A node and not a string, because both prompts set links within the sentence.
   */
  fact: ReactNode;
  /** The way to the administrator's page. */
  children: ReactNode;
}

/**
 * Whatever isn't picked out by name goes on to `PromptDialog` in `head`: the icon, the title with
 * its id, and the subtitle. A field added to the contents ends up there too unless it is named
 * here.
 */
function AdminPrompt({
  onContinue,
  onCancel,
  factTitle,
  fact,
  children,
  ...head
}: AdminPromptContents) {
  const { t } = useTranslation();
  return (
    <PromptDialog {...head} onClose={onCancel}>
      <PromptFacts facts={[{ icon: Info, title: factTitle, text: fact }]} />
      <Button variant="primary" size="xlarge" fullWidth onClick={onContinue}>
        {t('continue_button')}
      </Button>
      {children}
    </PromptDialog>
  );
}
