import { useSetAtom, useStore } from 'jotai';
import { type ReactNode, useEffect, useRef } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Chip } from '#ui/design/chip/chip.tsx';
import { showModal } from '#ui/design/modal/show-modal.ts';
import { TemplateChips, useAssistTemplates } from '#ui/features/compose/entry.ts';
import { useToolLibrary } from '#ui/features/library/entry.ts';
import { ChatSourcesModal } from '#ui/features/sources/entry.ts';
import { useComposeAnalyticsContext } from '#ui/page/compose-analytics/compose-analytics.tsx';
import {
  addLaterButtonClickEvent,
  addSourcesClickEvent,
  chatActionEvent,
} from '#ui/page/compose-analytics/compose-events.ts';
import { useAttachmentsState } from '../assistant/chat-parts.ts';
import { afterChoiceAtom, unsentTextAtom } from '../assistant/chat-state.ts';
import type { Chat } from '../chat-part.ts';
import { useStableCallback } from '../use-stable-callback.ts';
import * as styles from './context-input.css.ts';
import { useTemplateSettings } from './use-template-settings.tsx';
import type { WriteDraft } from './use-write-draft.ts';
import { useWriteStart } from './use-write-start.ts';

export interface ContextInputMessagesProps {
  chat: Chat;
  write: WriteDraft;
}

/** How a chat begins in which something is to be written: by what, and from what. */
export function ContextInputMessages({ chat, write }: ContextInputMessagesProps) {
  const { t } = useTranslation();
  const { conversationId, focusInput } = chat;
  const { templates = [] } = useAssistTemplates();
  const { logComposeEvent } = useComposeAnalyticsContext({
    actionSurfaceComponent: 'compose_chat_pane',
    conversationId,
  });
  const { templateId, voiceId } = write.selection;
  const { choice, chooseTemplate, beginWithSources, beginWithoutSources } = useWriteStart(
    chat,
    write,
    logComposeEvent,
  );
  const { count: sourceCount, isReading } = useAttachmentsState(conversationId);
  const store = useStore();
  const begin = useStableCallback(() => {
    // Who has begun to write sends it themselves, and what is still being read would stay behind.
    const isWriting = store.get(unsentTextAtom(conversationId)).trim() !== '';
    if (sourceCount > 0 && !isReading && !isWriting) beginWithSources(sourceCount);
  });
  const hasChosen = templateId !== undefined || Boolean(voiceId);
  const setAfterChoice = useSetAtom(afterChoiceAtom(conversationId));
  useEffect(() => {
    if (!hasChosen) return;
    setAfterChoice({ run: begin });
    return () => setAfterChoice(undefined);
  }, [hasChosen, setAfterChoice, begin]);
  const owner = { currentTemplateId: templateId ?? undefined, onUseTemplate: chooseTemplate };
  const { openLibrary, library } = useToolLibrary({
    ...owner,
    currentVoiceId: voiceId,
    onUseVoice: (id) => write.select({ voiceId: id }),
  });
  const { openTemplateSettings, templateSettings } = useTemplateSettings(owner);
  if (!hasChosen) {
    return (
      <Question text={t('compose_content_type_question')} onType={focusInput}>
        <TemplateChips
          currentTemplate={templateId}
          onTemplateChange={chooseTemplate}
          templates={templates}
          logComposeEvent={logComposeEvent}
          openLibrary={openLibrary}
        />
        {library}
      </Question>
    );
  }
  return (
    <>
      <div className={styles.choice}>{choice}</div>
      <Question text={t('compose_sources_question')} onType={focusInput}>
        <div className={styles.chips}>
          <Chip
            onClick={() => {
              const place = { actionType: 'chat_pane', featureLine: 'assist' };
              logComposeEvent(addSourcesClickEvent(place));
              showModal(
                <ChatSourcesModal
                  conversationId={conversationId}
                  logComposeEvent={logComposeEvent}
                  onClose={begin}
                />,
              );
            }}
          >
            <Chip.Content>{t('compose_add_source_action')}</Chip.Content>
          </Chip>
          {sourceCount === 0 && (
            <Chip
              onClick={() => {
                logComposeEvent(addLaterButtonClickEvent());
                beginWithoutSources();
              }}
            >
              <Chip.Content>{t('skip_button')}</Chip.Content>
            </Chip>
          )}
          <Chip
            variant="transparent"
            onClick={() => {
              const properties = { featureLine: 'assist', veskChatAction: 'explore_templates' };
              logComposeEvent(chatActionEvent(properties));
              openTemplateSettings();
            }}
          >
            <Chip.Content>{t('assist_templates_explore')}</Chip.Content>
          </Chip>
        </div>
      </Question>
      {templateSettings}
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
