/*
 * Draws the page on which a task is set up: prompt, mode, model, folder and file, with suggestions
 * and former sessions below. The choices are local state, partly seeded from the link, and
 * whatever is sent goes through `start`. A suggestion chosen without a folder waits in `picking`
 * until the folder picker returns a path. If no session comes of it, the text goes back to the
 * prompt field.
 */
import { useState } from 'react';
import type { CoworkMode } from '#api/cowork-protocol/client-requests.ts';
import { withFileContextHeader } from '#chat-model/cowork/file-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { ShimmerText } from '#ui/design/shimmer-text/shimmer-text.tsx';
import { FolderPicker } from '../folders/folder-picker.tsx';
import type { CoworkLink } from '../page/cowork-link.ts';
import { CoworkPrompt } from '../prompt/cowork-prompt.tsx';
import { ModelPicker } from '../prompt/model-picker.tsx';
import { useReturnText } from '../prompt/return-text.ts';
import type { FirstSubmission } from '../prompt/submission.ts';
import { FolderButton } from './folder-button.tsx';
import * as styles from './landing.css.ts';
import { PastSessions, type PastSessionsProps } from './past-sessions.tsx';
import { SuggestionChips } from './suggestion-chips.tsx';

export interface CoworkLandingViewProps extends PastSessionsProps {
  /** What the address asks for. Draw the landing with another key for another address. */
  link: CoworkLink;
  /** The field in which the user's text is kept until it is sent. */
  fieldId: string;
  /** A session is being made. */
  isStarting: boolean;
  /** Resolves to whether there is a session now. */
  onStart: (submission: FirstSubmission, folder: string | undefined) => Promise<boolean>;
}

/** Where a new task begins, and the way back to former ones. */
export function CoworkLandingView({
  link,
  fieldId,
  isStarting,
  onStart,
  ...pastSessions
}: CoworkLandingViewProps) {
  const { t } = useTranslation();
  const returnText = useReturnText();
  // State takes its initial value on the first render only, so a new link has no effect on a
  // landing that stays mounted.
  const [folder, setFolder] = useState(link.folder);
  const [mode, setMode] = useState<CoworkMode>(link.mode ?? 'plan');
  // Stays undefined until the user picks a model, and is handed to onStart like that.
  const [modelId, setModelId] = useState<string>();
  const [file, setFile] = useState(link.file);
  /** The suggestion for which a folder is being chosen, if it is for one. */
  const [picking, setPicking] = useState<{ suggestion?: string }>();

  // `prompt` goes to the agent, `text` back to the field on failure. They are kept apart because
  // the prompt may carry a file header that the user never typed.
  const start = async (text: string, prompt: string, chosenFolder = folder) => {
    if (!(await onStart({ prompt, mode, modelId }, chosenFolder))) returnText(fieldId, text);
  };
  return (
    <div className={styles.page}>
      <div className={styles.column}>
        <h1 className={styles.title}>{t('cowork_landing_title')}</h1>
        <CoworkPrompt
          fieldId={fieldId}
          rows={2}
          autoFocus
          mode={mode}
          onModeChange={setMode}
          model={<ModelPicker modelId={modelId} onModelChange={setModelId} />}
          folder={<FolderButton folder={folder} onClick={() => setPicking({})} />}
          file={file}
          onDismissFile={() => setFile(undefined)}
          isRunning={isStarting}
          onSend={(text) => start(text, withFileContextHeader(text, file))}
        />
        {isStarting ? (
          <div className={styles.ideas} role="status">
            <ShimmerText>{t('cowork_initializing_session')}</ShimmerText>
          </div>
        ) : (
          <SuggestionChips
            folder={folder}
            onChoose={(suggestion) => {
              // Without a folder nothing is sent yet: the picker opens and the suggestion is kept
              // with it.
              if (folder === undefined) setPicking({ suggestion });
              else void start(suggestion, suggestion);
            }}
          />
        )}
        <PastSessions {...pastSessions} />
      </div>
      {picking && (
        <FolderPicker
          initialPath={folder}
          onCancel={() => setPicking(undefined)}
          onSelectFolder={(path) => {
            // The new value arrives with the next render, while `start` still sees the old folder
            // as its default. That is why the path is passed to it below.
            setFolder(path);
            setPicking(undefined);
            // Still this render's value, although the state was just cleared. It is `{}` when the
            // folder button opened the picker, and then only the folder changes.
            const { suggestion } = picking;
            if (suggestion) void start(suggestion, suggestion, path);
          }}
        />
      )}
    </div>
  );
}
