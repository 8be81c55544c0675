import { useNavigate } from 'react-router';
import type { FlairComponent } from '#chat-model/flair.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { ChevronRight } from '#ui/design/icons/component-glyphs.ts';
import { Folder } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import * as styles from './cards.css.ts';

/** Work that goes on elsewhere. */
export function CoworkTaskCard({
  task,
}: {
  task: Extract<FlairComponent, { '.tag': 'cowork_background_task' }>;
}) {
  const navigate = useNavigate();
  const { session_id: sessionId, title, folder_path: folder } = task;
  if (!sessionId) return null;
  return (
    <StylelessButton
      className={styles.play}
      onClick={() => void navigate(`/cowork/${encodeURIComponent(sessionId)}`)}
    >
      <span className={styles.playSign}>
        <UIIcon src={Folder} width={18} height={18} />
      </span>
      <span className={styles.texts}>
        <span className={styles.title}>{title}</span>
        {folder && <span className={styles.text}>{folder}</span>}
      </span>
      <UIIcon src={ChevronRight} size="small" />
    </StylelessButton>
  );
}
