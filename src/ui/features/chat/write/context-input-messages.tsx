/*
 * Asks in a chat what a draft is to be written by, and then from what.
 * ContextInputContentTypeMessage offers templates and voices; ContextInputMessages repeats the
 * choice and offers to add sources or go on without them. Both pass the template on to
 * useWriteStart and stand in ContextInputMessageWrapper, which takes the focus and hands typing
 * over to the field. While the second question is mounted, its `begin` is kept in afterChoiceAtom,
 * so that the start can also be set off from elsewhere in the chat.
 */
import { useSetAtom, useStore } from 'jotai';
import { type ReactNode, useEffect, useRef } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Chip } from '#ui/design/chip/chip.tsx';
import { showModal } from '#ui/design/modal/show-modal.ts';
import { TemplateChips, useAssistTemplates } from '#ui/features/compose/entry.ts';
import { useAIToolLibrary } from '#ui/features/library/entry.ts';
import { ChatSourcesModal } from '#ui/features/sources/entry.ts';
import { useComposeAnalyticsContext } from '#ui/page/compose-analytics/compose-analytics.tsx';
import {
  addLaterButtonClickEvent,
  addSourcesClickEvent,
  chatActionEvent,
} from '#ui/page/compose-analytics/compose-events.ts';
import { Question } from '#ui/thread/messages/question.tsx';
import { unsentTextAtom } from '#ui/thread/prompt/unsent-text.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';
import { useAttachmentsState } from '../assistant/chat-parts.ts';
import { afterChoiceAtom } from '../assistant/chat-state.ts';
import type { Chat } from '../chat-part.ts';
import * as styles from './context-input.css.ts';
import { useTemplateSettingsModal } from './use-template-settings-modal.tsx';
import type { WriteDraft } from './use-write-draft.ts';
import { useWriteStart } from './use-write-start.ts';
import type { WriteSelection } from './write-payload.ts';

export interface ContextInputMessagesProps {
  chat: Chat;
  write: WriteDraft;
}

/** Whether the user has said by what the draft is to be written, be it by nothing. */
export function hasWriteChoice({ templateId, voiceId }: WriteSelection): boolean {
  // The two are tested differently on purpose of the result: a `templateId` of null counts as a
  // choice, namely of no template, while an empty `voiceId` counts as none.
  return templateId !== undefined || Boolean(voiceId);
}

/**
 * Ties the chips below the field to the heading above it, which is drawn by another component. An
 * id may occur once in a document, so there can be only one greeting at a time.
 */
const questionId = 'write-question';

/** Above the field of a chat in which something is to be written. */
export function WriteGreeting() {
  const { t } = useTranslation();
  return (
    <h1 id={questionId} className={styles.greeting}>
      {t('compose_content_type_question')}
    </h1>
  );
}

/** Below the field: what the draft can be written by. */
export function ContextInputContentTypeMessage({ chat, write }: ContextInputMessagesProps) {
  const { templates } = useAssistTemplates();
  const { logComposeEvent } = useComposeAnalyticsContext({
    actionSurfaceComponent: 'compose_chat_pane',
    conversationId: chat.conversationId,
  });
  const { chooseTemplate } = useWriteStart(chat, write, logComposeEvent);
  const { openLibrary, library } = useAIToolLibrary({
    onUseTemplate: chooseTemplate,
    // A voice is only noted in the selection, whereas a template goes through chooseTemplate.
    onUseVoice: (id) => write.select({ voiceId: id }),
  });
  return (
    <ContextInputMessageWrapper labelId={questionId} onType={chat.focusInput}>
      <TemplateChips
        currentTemplate={undefined}
        onTemplateChange={chooseTemplate}
        templates={templates}
        logComposeEvent={logComposeEvent}
        openLibrary={openLibrary}
      />
      {library}
    </ContextInputMessageWrapper>
  );
}

/** What was chosen, and the question from what the draft is to be written. */
export function ContextInputMessages({ chat, write }: ContextInputMessagesProps) {
  const { t } = useTranslation();
  const { conversationId, focusInput } = chat;
  const { logComposeEvent } = useComposeAnalyticsContext({
    actionSurfaceComponent: 'compose_chat_pane',
    conversationId,
  });
  const { templateId } = write.selection;
  const { choice, chooseTemplate, beginWithSources, beginWithoutSources } = useWriteStart(
    chat,
    write,
    logComposeEvent,
  );
  const { count: sourceCount, isReading } = useAttachmentsState(conversationId);
  const store = useStore();
  // Called from the atom and from the closing dialog, both of which got it in an earlier render,
  // so it has to see the current count and reading state.
  const begin = useStableCallback(() => {
    // Who has begun to write sends it themselves, and what is still being read would stay behind.
    const isWriting = store.get(unsentTextAtom(conversationId)).trim() !== '';
    // With two sources and a blank field this begins with 2; with "Hi" in the field, or a source
    // still being read, nothing happens. The text is read from the store at this moment, so typing
    // doesn't render the question again.
    if (sourceCount > 0 && !isReading && !isWriting) beginWithSources(sourceCount);
  });
  const setAfterChoice = useSetAtom(afterChoiceAtom(conversationId));
  useEffect(() => {
    // Wrapped in an object, because the setter of a plain jotai atom would call a bare function as
    // an updater instead of storing it.
    setAfterChoice({ run: begin });
    // Without this, the atom would keep a `begin` whose question is gone.
    return () => setAfterChoice(undefined);
  }, [setAfterChoice, begin]);
  // The hook returns both the opener and the dialog, and the dialog has to be rendered below. A
  // null template is passed on as undefined.
  const { openTemplateSettings, templateSettingsModal } = useTemplateSettingsModal({
    currentTemplateId: templateId ?? undefined,
    onUseTemplate: chooseTemplate,
  });
  return (
    <>
      <Question text={choice} />
      <ContextInputMessageWrapper text={t('compose_sources_question')} onType={focusInput}>
        <div className={styles.chips}>
          <Chip
            onClick={() => {
              const place = { actionType: 'chat_pane', featureLine: 'assist' };
              logComposeEvent(addSourcesClickEvent(place));
              // Closing the dialog tries to begin: with sources the draft is started, without any
              // the question simply stays.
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
                // Goes past `begin`, which does nothing at a count of zero. The chip is offered
                // only at that count.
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
      </ContextInputMessageWrapper>
      {templateSettingsModal}
    </>
  );
}

/**
 * The question is given either as `text`, which becomes the legend, or by `labelId` when a heading
 * elsewhere asks it.
 */
interface ContextInputMessageWrapperProps {
  text?: string;
  /** The id of the question, where it stands somewhere else. */
  labelId?: string;
  /**
   * Has to move the focus right away: keydown comes before the character is inserted, so the
   * letter pressed still lands in the field.
   */
  onType: () => void;
  children: ReactNode;
}

/** Takes the keyboard once, so that it is read aloud. What is typed here belongs to the field. */
function ContextInputMessageWrapper({
  text,
  labelId,
  onType,
  children,
}: ContextInputMessageWrapperProps) {
  const ref = useRef<HTMLFieldSetElement>(null);
  // Runs on mount only; focusing after later renders would pull the keyboard out of the field. The
  // fieldset can be focused by script because of its tabIndex of -1, yet the Tab key skips it.
  useEffect(() => ref.current?.focus(), []);
  return (
    <fieldset
      ref={ref}
      tabIndex={-1}
      aria-labelledby={labelId}
      className={styles.question}
      onKeyDown={({ key, ctrlKey, metaKey, altKey, target, currentTarget }) => {
        // Printable keys have a name of one character, such as 'a'; 'Enter', 'Tab' and 'ArrowDown'
        // are longer. Shortcuts such as Ctrl+C are left alone.
        const isText = key.length === 1 && !ctrlKey && !metaKey && !altKey;
        // Dialogs that are opened here have fields of their own.
        const isHere = target instanceof Node && currentTarget.contains(target);
        // The space bar presses a chip; letters mean nothing to it.
        if (isText && isHere && (key !== ' ' || target === currentTarget)) onType();
      }}
    >
      {text && <legend className={styles.questionText}>{text}</legend>}
      {children}
    </fieldset>
  );
}
