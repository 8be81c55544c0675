import { type ReactNode, useEffect, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Chip } from '#ui/design/chip/chip.tsx';
import { useAssistTemplates } from '#ui/features/compose/entry.ts';
import { useComposeAnalyticsContext } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { addLaterButtonClickEvent } from '#ui/page/compose-analytics/compose-events.ts';
import * as styles from './context-input.css.ts';
import { TemplateChips } from './template-chips.tsx';
import type { WriteDraft } from './use-write-draft.ts';
import { nameOfTemplate } from './write-payload.ts';

export interface ContextInputMessagesProps {
  conversationId: string;
  write: WriteDraft;
  /** How many sources the next message takes along. */
  sourceCount: number;
  /** Absent where nothing can be attached. */
  onAddSources?: (() => void) | undefined;
}

/** How a chat begins in which something is to be written: by what, and from what. */
export function ContextInputMessages({
  conversationId,
  write: { selection, select },
  sourceCount,
  onAddSources,
}: ContextInputMessagesProps) {
  const { t } = useTranslation();
  const { templates = [] } = useAssistTemplates();
  const { logComposeEvent } = useComposeAnalyticsContext({
    actionSurfaceComponent: 'compose_chat_pane',
    conversationId,
  });
  const [isSkipped, setIsSkipped] = useState(false);
  const { templateId, voiceId } = selection;
  if (templateId === undefined && !voiceId) {
    return (
      <Question text={t('compose_content_type_question')}>
        <TemplateChips
          currentTemplate={templateId}
          onTemplateChange={(id) => select({ templateId: id })}
          templates={templates}
          logComposeEvent={logComposeEvent}
        />
      </Question>
    );
  }
  const choice = templateId
    ? nameOfTemplate(templateId, templates)
    : t('assist_templates_type_scratch');
  return (
    <>
      <div className={styles.choice}>{choice}</div>
      <Question text={t('compose_sources_question')}>
        <div className={styles.chips}>
          {onAddSources && (
            <Chip onClick={onAddSources}>
              <Chip.Content>{t('compose_add_source_action')}</Chip.Content>
            </Chip>
          )}
          {onAddSources && sourceCount === 0 && !isSkipped && (
            <Chip
              onClick={() => {
                logComposeEvent(addLaterButtonClickEvent());
                setIsSkipped(true);
              }}
            >
              <Chip.Content>{t('skip_button')}</Chip.Content>
            </Chip>
          )}
        </div>
      </Question>
    </>
  );
}

/** Takes the keyboard once, so that it is read aloud. */
function Question({ text, children }: { text: string; children: ReactNode }) {
  const ref = useRef<HTMLDivElement>(null);
  useEffect(() => ref.current?.focus(), []);
  return (
    <div ref={ref} tabIndex={-1} className={styles.question}>
      <p className={styles.questionText}>{text}</p>
      {children}
    </div>
  );
}
