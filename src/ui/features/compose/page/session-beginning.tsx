/*
 * Greets the user of an empty session, offers the templates and, once one is chosen, asks for the
 * sources. The choice is not kept here: a chip reports it through `onChooseTemplate`, and it comes
 * back as `currentTemplate`. Of that value null means no template, and undefined means no choice
 * yet.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { isBuiltInTemplateId } from '#typeahead/draft-presets.ts';
import { useComposeAnalyticsContext } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { useAssistTemplates } from '../stores/compose-stores.ts';
import { TemplateChips, type TemplateChipsProps } from '../templates/template-chips.tsx';
import * as styles from './session-beginning.css.ts';

interface SessionBeginningProps
  extends Pick<TemplateChipsProps, 'currentTemplate' | 'openLibrary'> {
  sessionId: string;
  /** Gets null for a draft without a template. */
  onChooseTemplate: (id: string | null) => void;
}

/** Before the first message: what the draft is to be written by. */
export function SessionBeginning({
  sessionId,
  currentTemplate,
  onChooseTemplate,
  openLibrary,
}: SessionBeginningProps) {
  const { t } = useTranslation();
  // As long as `templates` is undefined, the id of a template that is not built in does not count
  // as chosen, and the question about sources waits. Null and built-in ids need no list.
  const { templates } = useAssistTemplates(currentTemplate);
  // It may have been deleted since the user was last here.
  const isChosen =
    currentTemplate === null ||
    (currentTemplate !== undefined &&
      (isBuiltInTemplateId(currentTemplate) ||
        templates?.some(({ id }) => id === currentTemplate)));
  const { logComposeEvent } = useComposeAnalyticsContext({
    actionSurfaceComponent: 'compose_chat_pane',
    currentSessionID: sessionId,
  });
  // The second line has the role of a status, so that screen readers can announce it when a choice
  // makes it appear.
  return (
    <>
      <p className={styles.text}>{t('compose_assistant_message_generic')}</p>
      <TemplateChips
        currentTemplate={currentTemplate}
        onTemplateChange={onChooseTemplate}
        templates={templates}
        logComposeEvent={logComposeEvent}
        openLibrary={openLibrary}
      />
      {isChosen && (
        <p className={styles.text} role="status">
          {t('compose_sources_question')}
        </p>
      )}
    </>
  );
}
