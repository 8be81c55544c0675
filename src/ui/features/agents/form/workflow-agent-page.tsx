/*
 * Puts the form of an agent and a chat with its preview on one page. useWorkflowAgentForm owns the
 * values and the publishing; the page passes the values on to the fields and to usePreviewAgent,
 * whose result feeds the chat. The header's buttons and a finished publish or deletion lead out by
 * the same `leave`, and unsaved edits are asked about on the way.
 */
import { useNavigate } from 'react-router';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { ArrowLeft, Trash } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { WritingSkeletonLoader } from '#ui/design/skeleton/writing-skeleton-loader.tsx';
import { useAskBeforeLeaving } from '#ui/page/ask-before-loss.tsx';
import { useFoldedNavigation } from '#ui/shell/navigation/navigation-state.ts';
import { Failure } from '#ui/thread/messages/failure.tsx';
import * as bench from '../builder/builder-page.css.ts';
import { usePreviewAgent, useWorkflowAgentForm } from './use-workflow-agent-form.ts';
import { WorkflowAgentFields } from './workflow-agent-fields.tsx';
import * as styles from './workflow-agent-page.css.ts';
import { WorkflowAgentPreview } from './workflow-agent-preview.tsx';

/** An agent that is made in a form: its settings at the left, at the right a chat to try them. */
export function WorkflowAgentPage({ agentId }: { agentId?: string }) {
  const { t } = useTranslation();
  const navigate = useNavigate();
  useFoldedNavigation();
  // Replaces the form in the history, so that going back from the list doesn't open it again.
  // After a publish or deletion the form reports no edits by the time this runs, so nobody is
  // asked.
  const leave = () => void navigate('/agents', { replace: true });
  const form = useWorkflowAgentForm(agentId, leave);
  const { values, loading, isSubmitting } = form;
  // The page before it has the same path.
  useAskBeforeLeaving(form.hasEdits, ({ pathname, search }) => pathname + search);
  // Waits for "ready": before that the values are those of the blank form, and they would be
  // stored as the preview.
  const preview = usePreviewAgent(values, loading === 'ready');
  // A name of spaces alone counts as none, so the title falls back to the placeholder.
  const agentName = values.name.trim() || t('assistant_ai_tool_name_placeholder');
  // Publishing needs no check of `loading` here, since isValid is false until the agent is read.
  // The prompt is checked beside `preview` because a preview is made even from a form without one;
  // the hint then takes the chat's place, also as soon as the user empties the prompt. While
  // publishing, cancel and delete are disabled, but the arrow still leads away.
  return (
    <div className={bench.page}>
      <header className={bench.head}>
        <IconButton variant="borderless" aria-label={t('apps_v3_back_to_apps')} onClick={leave}>
          <UIIcon src={ArrowLeft} />
        </IconButton>
        <h1 className={bench.name}>
          {agentId === undefined
            ? t('apps_v3_create_page_title')
            : t('assistant_ai_tool_editing_agent', { agentName })}
        </h1>
        <span className={bench.actions}>
          {form.remove && (
            <IconButton
              variant="borderless"
              aria-label={t('apps_v3_delete_app_title')}
              disabled={isSubmitting}
              onClick={form.remove}
            >
              <UIIcon src={Trash} />
            </IconButton>
          )}
          <Button variant="opacity" disabled={isSubmitting} onClick={leave}>
            {t('assistant_ai_tool_cancel_button')}
          </Button>
          <Button
            variant="primary"
            disabled={!form.isValid}
            isLoading={isSubmitting}
            onClick={() => void form.publish()}
          >
            {t('assistant_ai_tool_publish_button')}
          </Button>
        </span>
      </header>
      <div className={styles.bench}>
        <div className={styles.form}>
          {loading === 'loading' && <WritingSkeletonLoader />}
          {loading === 'failed' && (
            <Failure text={t('apps_v3_agent_load_error')} onRetry={form.retry} />
          )}
          {loading === 'ready' && (
            <WorkflowAgentFields
              values={values}
              updateField={form.updateField}
              agentId={agentId}
              isDisabled={isSubmitting}
            />
          )}
        </div>
        <section className={bench.stage} aria-label={t('assistant_ai_tool_preview_button')}>
          {preview && values.prompt.trim() ? (
            <WorkflowAgentPreview agent={preview} />
          ) : (
            <p className={styles.hint}>{t('assistant_ai_tool_system_prompt_description')}</p>
          )}
        </section>
      </div>
    </div>
  );
}
