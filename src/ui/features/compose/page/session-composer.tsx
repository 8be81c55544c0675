/*
 * Wraps the shared prompt field for a compose session, adding the selected part of the draft and
 * the sources as chips. On sending, the typed text and the selection become one request for
 * `onSubmit`, and the selection is then dropped. Sources are not part of that request; they are
 * changed through their own callbacks.
 */
import { useEffect } from 'react';
import type { ChatSource } from '#chat-model/chat-source.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Chip } from '#ui/design/chip/chip.tsx';
import type { SelectionInputContext } from '#ui/features/editor/entry.ts';
import { SourceChips } from '#ui/features/sources/entry.ts';
import { keepUnsentText } from '#ui/thread/prompt/keep-unsent-text.ts';
import { PromptChips } from '#ui/thread/prompt/prompt-chips.tsx';
import { PromptField } from '#ui/thread/prompt/prompt-field.tsx';
import { useFocusPrompt } from '#ui/thread/thread-handle.ts';
import type { ComposePostRequest } from '../completion/send-message.ts';
import { AddSourcesButton } from './add-sources-button.tsx';

interface SessionComposerProps {
  sessionId: string;
  sources: readonly ChatSource[];
  onAddSource: (source: ChatSource) => void;
  onRemoveSource: (uuid: string) => void;
  /** The part of the draft that the message is about. */
  inputContext: SelectionInputContext | undefined;
  onRemoveContext: () => void;
  isWaiting: boolean;
  onSubmit: (request: ComposePostRequest) => void;
  onStop: () => void;
}

/** Where the user asks for a draft, or for a change of it. */
export function SessionComposer({
  sessionId,
  sources,
  onAddSource,
  onRemoveSource,
  inputContext,
  onRemoveContext,
  isWaiting,
  onSubmit,
  onStop,
}: SessionComposerProps) {
  const { t } = useTranslation();
  // Without a selection both are undefined, which leaves out the chip and the additions to the
  // request.
  const { selectedText, selection } = inputContext ?? {};
  const focusPrompt = useFocusPrompt();
  useEffect(() => void keepUnsentText(sessionId), [sessionId]);
  // Each new selection brings the keyboard to the prompt, so the user can type the question at
  // once. Removing the selection changes nothing here.
  useEffect(() => {
    if (inputContext) focusPrompt();
  }, [inputContext, focusPrompt]);
  return (
    <PromptField
      conversationId={sessionId}
      autoFocus
      placeholder={t('compose_prompt_vesk_placeholder')}
      isRunning={isWaiting}
      onStop={onStop}
      onSend={(text) => {
        // With "Shorten" typed and "One two" selected, `text` stays "Shorten", while
        // `rawPromptText` also carries the sentence about the selection and "One two".
        // `selection.selected` is preferred there, and `selectedText` stands in if it is missing.
        // Without a selection the request is the text alone.
        onSubmit({
          text,
          ...(selectedText && {
            rawPromptText: `${text}\n\nThis is about the selected text in the draft:\n\n${selection?.selected ?? selectedText}`,
            actionContext: { type: 'compose_selection_edit', selectedText },
            selection,
          }),
        });
        // A selection counts for one message; kept, it would also be attached to the next.
        onRemoveContext();
      }}
      attachments={{
        list: (
          <PromptChips>
            {selectedText && (
              <Chip
                onDelete={() => {
                  // The pressed chip disappears together with its focus, so the keyboard is given
                  // back to the prompt. Removing a source does the same.
                  onRemoveContext();
                  focusPrompt();
                }}
              >
                <Chip.Content>“{selectedText}”</Chip.Content>
              </Chip>
            )}
            <SourceChips
              sources={sources}
              onRemove={(uuid) => {
                onRemoveSource(uuid);
                focusPrompt();
              }}
            />
          </PromptChips>
        ),
        addButton: (
          <AddSourcesButton
            sessionId={sessionId}
            sources={sources}
            onAdd={onAddSource}
            onRemove={onRemoveSource}
          />
        ),
      }}
    />
  );
}
