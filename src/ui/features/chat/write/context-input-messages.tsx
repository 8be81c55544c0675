import { type ReactNode, useEffect, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Chip } from '#ui/design/chip/chip.tsx';
import { useFileChooser } from '#ui/features/attachments/entry.ts';
import { useAssistTemplates } from '#ui/features/compose/entry.ts';
import { useToolLibrary } from '#ui/features/library/entry.ts';
import { useComposeAnalyticsContext } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { addLaterButtonClickEvent } from '#ui/page/compose-analytics/compose-events.ts';
import { chatAttachments, useAttachmentsState } from '../assistant/chat-parts.ts';
import * as styles from './context-input.css.ts';
import { TemplateChips } from './template-chips.tsx';
import type { WriteDraft } from './use-write-draft.ts';
import { nameOfTemplate } from './write-payload.ts';

export interface ContextInputMessagesProps {
  conversationId: string;
  write: WriteDraft;
  focusInput: () => void;
}

/** How a chat begins in which something is to be written: by what, and from what. */
export function ContextInputMessages({
  conversationId,
  write: { selection, select },
  focusInput,
}: ContextInputMessagesProps) {
  const { t } = useTranslation();
  const { templates = [] } = useAssistTemplates();
  const { logComposeEvent } = useComposeAnalyticsContext({
    actionSurfaceComponent: 'compose_chat_pane',
    conversationId,
  });
  const [isSkipped, setIsSkipped] = useState(false);
  const { count: sourceCount } = useAttachmentsState(conversationId);
  const { chooseFiles, fileInput } = useFileChooser((files) =>
    chatAttachments?.addFiles(conversationId, files),
  );
  const { templateId, voiceId } = selection;
  const { openLibrary, library } = useToolLibrary({
    currentVoiceId: voiceId,
    ...(templateId && { currentTemplateId: templateId }),
    onUseTemplate: (id) => select({ templateId: id }),
    onUseVoice: (id) => select({ voiceId: id }),
  });
  if (templateId === undefined && !voiceId) {
    return (
      <Question text={t('compose_content_type_question')} onType={focusInput}>
        <TemplateChips
          currentTemplate={templateId}
          onTemplateChange={(id) => select({ templateId: id })}
          templates={templates}
          logComposeEvent={logComposeEvent}
          openLibrary={openLibrary}
        />
        {library}
      </Question>
    );
  }
  const choice = templateId
    ? nameOfTemplate(templateId, templates)
    : t('assist_templates_type_scratch');
  return (
    <>
      <div className={styles.choice}>{choice}</div>
      <Question text={t('compose_sources_question')} onType={focusInput}>
        <div className={styles.chips}>
          {fileInput}
          <Chip onClick={chooseFiles}>
            <Chip.Content>{t('compose_add_source_action')}</Chip.Content>
          </Chip>
          {sourceCount === 0 && !isSkipped && (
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

interface QuestionProps {
  text: string;
  onType: () => void;
  children: ReactNode;
}

/** Takes the keyboard once, so that it is read aloud. What is typed then belongs to the field. */
function Question({ text, onType, children }: QuestionProps) {
  const ref = useRef<HTMLFieldSetElement>(null);
  useEffect(() => ref.current?.focus(), []);
  return (
    <fieldset
      ref={ref}
      tabIndex={-1}
      className={styles.question}
      onKeyDown={({ key, ctrlKey, metaKey, altKey, target, currentTarget }) => {
        const isText = key.length === 1 && !ctrlKey && !metaKey && !altKey;
        if (isText && target === currentTarget) onType();
      }}
    >
      <legend className={styles.questionText}>{text}</legend>
      {children}
    </fieldset>
  );
}
