/*
 * Lays out a tester for either kind: the prompt picker, the editor, the model choice, the buttons
 * to send and save, and below them the result or the raw response. The edited prompt comes from
 * useTestedPrompt, while model, progress and error arrive in state and change only through the
 * parent. Sending hands the whole assembled text to the parent, whereas saving stores just the
 * editable part under the prompt's id.
 */
import { type ReactNode, useState } from 'react';
import { Button } from '#ui/design/button/button.tsx';
import { SegmentedControl } from '#ui/design/segmented-control/segmented-control.tsx';
import { Select } from '#ui/design/select/select.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { TextArea } from '#ui/design/text-field/text-area.tsx';
import { useAvailableModels } from '#ui/features/chat/entry.ts';
import { CopyableText, copyForDeveloper } from './copyable-text.tsx';
import * as styles from './lab.css.ts';
import { PromptSourcePicker } from './prompt-source-picker.tsx';
import type { TesterState } from './prompt-tests.ts';
import { type PromptKind, useSavePromptOverride } from './server-prompts.ts';
import { useTestedPrompt } from './use-tested-prompt.ts';

export interface TesterPaneProps {
  kind: PromptKind;
  /**
   * Only the fields that both testers share, so this pane need not know about cards or narratives.
   */
  state: TesterState;
  onModelChange: (model: string) => void;
  /** Called with the whole prompt that is to be sent. */
  onRun: (text: string) => void;
  /** Stands between the prompt and what came of it. */
  children?: ReactNode;
  /**
   * Rendered only in the result view. It may be false or an empty string as long as a test has
   * brought nothing.
   */
  result: ReactNode;
}

/** Where a prompt is edited, tried out and saved. */
export function TesterPane({
  kind,
  state,
  onModelChange,
  onRun,
  children,
  result,
}: TesterPaneProps) {
  // Here text is the editable part between its fixed prefix and suffix. Without a matching prompt,
  // promptId is empty and saving is disabled; sending stays possible, and the run itself refuses a
  // blank text.
  const { promptId, editable, setEditable, text, picker } = useTestedPrompt(kind);
  const { availableModels } = useAvailableModels();
  // Stays pending through the refetches that follow a save, so a second save cannot start from
  // this button before they have settled.
  const { mutate: save, isPending } = useSavePromptOverride();
  // Kept here and not in the tester's atom, so the pane opens on the result each time it is
  // mounted, even if the raw response was in view before.
  const [view, setView] = useState<'result' | 'raw'>('result');
  return (
    <div className={styles.pane}>
      <PromptSourcePicker {...picker} />
      <TextArea
        aria-label="Editable part of the prompt"
        rows={5}
        maxRows={14}
        value={editable}
        onChange={(event) => setEditable(event.target.value)}
      />
      {children}
      <div className={styles.row}>
        <Select
          id={`${kind}-prompt-model`}
          isNative
          size="small"
          aria-label="Model"
          value={state.model}
          onChange={onModelChange}
        >
          <Select.Option value="">Default model</Select.Option>
          {availableModels.models.map(({ id, displayName }) => (
            <Select.Option key={id} value={id}>
              {displayName}
            </Select.Option>
          ))}
        </Select>
        <Button variant="primary" size="small" disabled={state.sending} onClick={() => onRun(text)}>
          {state.sending ? 'Sending...' : 'Send'}
        </Button>
        <Button
          variant="opacity"
          size="small"
          disabled={isPending || !promptId}
          onClick={() =>
            save(
              { promptId, overrideText: editable },
              {
                // Runs after the hook's own onSuccess, which means the prompt list has been asked
                // for again by the time the snackbar appears. Callbacks given to mutate are
                // skipped if the pane has been unmounted meanwhile.
                onSuccess: () => showSnackbar({ title: `Saved override for ${promptId}` }),
                onError: ({ message }) => showSnackbar({ title: message }),
              },
            )
          }
        >
          Save override
        </Button>
      </div>
      {state.error && (
        <p role="alert" className={styles.error}>
          {state.error}
        </p>
      )}
      <SegmentedControl
        aria-label="What came of it"
        selectedValue={view}
        onSelection={(value) => setView(value === 'raw' ? 'raw' : 'result')}
      >
        <SegmentedControl.Option value="result">Result</SegmentedControl.Option>
        <SegmentedControl.Option value="raw">Raw Response</SegmentedControl.Option>
      </SegmentedControl>
      {view === 'result' ? (
        result
      ) : (
        <CopyableText
          label="Raw Response"
          text={state.rawResponse}
          onCopy={(copied) => void copyForDeveloper(copied)}
        />
      )}
    </div>
  );
}
