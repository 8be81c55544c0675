/*
 * Renders the bar at the top of the builder: the way back, the agent's sign and name, the version
 * menu, the saving status and the three actions. It holds no state of its own. The version, the
 * saving state and the awaited action come in as props, and clicks go out through the callbacks,
 * except for the back arrow, which navigates to the agent list itself. While there is no version,
 * the menu and the status are left out and running and publishing are disabled, but scheduling
 * stays open.
 */
import { CalendarClock } from 'lucide-react';
import { useNavigate } from 'react-router';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import type { AgenticApp, AgenticAppVersion } from '#services/agentic-apps/contract.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { ArrowLeft, Play } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { DropdownMenu } from '#ui/design/menu/dropdown-menu.tsx';
import { StackSign } from '#ui/design/stack-sign/stack-sign.tsx';
import { defaultAgentIcon } from '../looks/default-agent-icon.ts';
import * as styles from './builder-page.css.ts';
import type { SavingState } from './use-agent-edits.ts';

const Schedule = createGlyph(CalendarClock);

/**
 * Typed as a full record, so that a new saving state without a text fails to compile instead of
 * showing nothing.
 */
const savingTexts: Record<SavingState, PlainMessageKey> = {
  saved: 'apps_v3_instructions_prompt_status_saved',
  saving: 'apps_v3_instructions_prompt_status_saving',
  error: 'apps_v3_instructions_prompt_status_error',
};

export interface BuilderHeaderProps {
  app: AgenticApp;
  /** The version on the bench; undefined until the first one is built. */
  version: AgenticAppVersion | undefined;
  /**
   * The menu marks the current entry by object identity, so `version` has to be one of these very
   * objects; an equal copy would leave no entry marked.
   */
  versions: readonly AgenticAppVersion[];
  onVersion: (versionId: string) => void;
  /**
   * The page doesn't pass on just the state of its own edits: a running build shows as 'saving'
   * and a lost edit of the instructions as 'error'.
   */
  saving: SavingState;
  /** What begins once the agent has changed. */
  awaited: 'run' | 'publish' | undefined;
  onSchedule: () => void;
  /**
   * A click here or on publish may only register a wish. The page acts on it once the build is
   * through, and until then `awaited` puts the matching button into its loading state.
   */
  onRun: () => void;
  onPublish: () => void;
}

/** Which agent and which version of it is on the bench, and what can be done with it. */
export function BuilderHeader({
  app,
  version,
  versions,
  onVersion,
  saving,
  awaited,
  onSchedule,
  onRun,
  onPublish,
}: BuilderHeaderProps) {
  const { t } = useTranslation();
  const navigate = useNavigate();
  // Serves the menu, where it adds a subtitle, and the status, where the published text replaces
  // the saved one. A version that is published but still 'saving' or in 'error' shows that state
  // instead, so a failure isn't covered up.
  const isPublished = ({ versionId }: AgenticAppVersion) => versionId === app.publishedVersionId;
  return (
    <header className={styles.head}>
      <IconButton
        variant="borderless"
        aria-label={t('apps_v3_back_to_apps')}
        onClick={() => void navigate('/agents')}
      >
        <UIIcon src={ArrowLeft} />
      </IconButton>
      <StackSign size={24} color={app.colorIndex}>
        {app.icon || defaultAgentIcon}
      </StackSign>
      <h1 className={styles.name}>{app.title || t('apps_v3_preview_empty_title')}</h1>
      {version && (
        <>
          <DropdownMenu
            placement="bottom-start"
            anchor={
              <Button variant="borderless" size="small" className={styles.version} withDropdownIcon>
                {t('apps_v3_version_label', { number: version.versionNumber })}
              </Button>
            }
            config={{
              sections: [
                versions.map((one) => ({
                  key: one.versionId,
                  title: t('apps_v3_version_label', { number: one.versionNumber }),
                  ...(isPublished(one) && { subtitle: t('apps_v3_published_version_indicator') }),
                  selected: one === version,
                  // Only the id goes out; the page looks up what to show and passes the new
                  // `version` back down.
                  onClick: () => onVersion(one.versionId),
                })),
              ],
            }}
          />
          <span role="status" className={styles.saving} data-has-failed={saving === 'error'}>
            {isPublished(version) && saving === 'saved'
              ? t('apps_v3_published_version_indicator')
              : t(savingTexts[saving])}
          </span>
        </>
      )}
      <span className={styles.actions}>
        <Button
          variant="borderless"
          title={t('apps_v3_schedule_enable')}
          withIconStart={<UIIcon src={Schedule} />}
          onClick={onSchedule}
        >
          <span className={styles.actionLabel}>{t('apps_v3_schedule_enable')}</span>
        </Button>
        <Button
          variant="opacity"
          title={t('apps_v3_preview_run')}
          disabled={!version}
          isLoading={awaited === 'run'}
          withIconStart={<UIIcon src={Play} />}
          onClick={onRun}
        >
          <span className={styles.actionLabel}>{t('apps_v3_preview_run')}</span>
        </Button>
        <Button
          variant="primary"
          disabled={!version}
          isLoading={awaited === 'publish'}
          onClick={onPublish}
        >
          {t('apps_v3_publish')}
        </Button>
      </span>
    </header>
  );
}
