/*
 * Fills the place of the messages while there are none. A session in a real folder offers
 * suggestions for that folder, and choosing one sends it at once. A session in a temporary folder
 * offers to pick another folder instead, and the choice goes to useMoveToFolder.
 */
import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import type { CoworkSession } from '#services/cowork-agent/contract.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Folder } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { FolderPicker } from '../folders/folder-picker.tsx';
import { SuggestionChips } from '../landing/suggestion-chips.tsx';
import type { PromptSubmission } from '../prompt/submission.ts';
import * as styles from './session-chat.css.ts';
import { useMoveToFolder } from './use-move-to-folder.ts';

export interface EmptySessionProps {
  session: CoworkSession;
  /**
   * The result is not used here, so a handler may return a promise.
   */
  onSend: (submission: PromptSubmission) => unknown;
}

/** A session in which nothing was said, such as one whose first prompt didn't arrive. */
export function EmptySession({ session, onSend }: EmptySessionProps) {
  const { t } = useTranslation();
  // Such a folder gets no suggestions, as the choice of a folder comes first.
  if (session.isTemporaryRoot) return <TemporaryFolder session={session} />;
  return (
    <div className={styles.empty}>
      {t('cowork_start_conversation')}
      <SuggestionChips
        folder={session.rootDirectory}
        onChoose={(prompt) => void onSend({ prompt, mode: 'plan' })}
      />
    </div>
  );
}

function TemporaryFolder({ session }: Pick<EmptySessionProps, 'session'>) {
  const { t } = useTranslation();
  // The picker exists only while this is true, so it starts afresh each time it is opened.
  const [isPicking, setIsPicking] = useState(false);
  const moveToFolder = useMoveToFolder(session);
  return (
    <div className={styles.empty}>
      <span>
        {t('cowork_temp_folder_message')} {t('cowork_choose_folder_message')}
      </span>
      <Button
        variant="borderless"
        size="small"
        withIconStart={<UIIcon src={Folder} />}
        onClick={() => setIsPicking(true)}
      >
        {t('cowork_choose_folder')}
      </Button>
      {isPicking && (
        <FolderPicker
          onCancel={() => setIsPicking(false)}
          onSelectFolder={(path) => {
            // Closes the picker before the move starts, and nothing here waits for the move to
            // end.
            setIsPicking(false);
            void moveToFolder(path);
          }}
        />
      )}
    </div>
  );
}
