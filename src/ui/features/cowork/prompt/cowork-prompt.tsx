import { type ReactNode, useEffect } from 'react';
import type { CoworkMode } from '#api/cowork-protocol/client-requests.ts';
import type { CoworkFileContext } from '#chat-model/cowork/file-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { PromptChips } from '#ui/thread/prompt/prompt-chips.tsx';
import { PromptField, type PromptFieldProps } from '#ui/thread/prompt/prompt-field.tsx';
import { FileChip } from './file-chip.tsx';
import { keepPrompt } from './keep-prompt.ts';
import { ModeToggle } from './mode-toggle.tsx';

export interface CoworkPromptProps
  extends Pick<PromptFieldProps, 'rows' | 'isRunning' | 'onStop' | 'isDisabled' | 'autoFocus'> {
  /** Settles when it is known whether the text has arrived. One that hasn't is put back by the caller. */
  onSend: (text: string) => Promise<void>;
  /** The field in which the text is kept until it is sent. */
  fieldId: string;
  mode: CoworkMode;
  onModeChange: (mode: CoworkMode) => void;
  /** Controls for the model that the agent thinks with, and for its folder. */
  model: ReactNode;
  folder: ReactNode;
  /** The file that goes along with the prompt. */
  file: CoworkFileContext | undefined;
  onDismissFile: () => void;
}

/** Where the user tells an agent what to do. */
export function CoworkPrompt({
  fieldId,
  mode,
  onModeChange,
  model,
  folder,
  file,
  onDismissFile,
  onSend,
  ...field
}: CoworkPromptProps) {
  const { t } = useTranslation();
  const placeholder = t('cowork_message_input_placeholder');
  useEffect(() => {
    keepPrompt(fieldId);
  }, [fieldId]);
  return (
    <PromptField
      {...field}
      conversationId={fieldId}
      onSend={(text) => keepPrompt(fieldId).whileSending(text, () => onSend(text))}
      label={placeholder}
      placeholder={placeholder}
      sendLabel={t('cowork_send_message_label')}
      attachments={{
        list: file && (
          <PromptChips>
            <FileChip file={file} onDismiss={onDismissFile} />
          </PromptChips>
        ),
        addButton: null,
      }}
      controls={
        <>
          <ModeToggle mode={mode} onModeChange={onModeChange} />
          {model}
        </>
      }
      endControls={folder}
    />
  );
}
