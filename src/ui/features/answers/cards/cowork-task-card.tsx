/*
 * Shows a background task as one button that opens its session. The ids of the task select a turn
 * in coworkTurnAtom, whose changes render the card anew. While the turn runs the progress
 * shimmers; after that the agent's final message appears above a still progress line. The folder
 * path stands in when there is no progress text.
 */
import { useAtomValue } from 'jotai';
import { useNavigate } from 'react-router';
import { agentMessagesOf } from '#chat-model/cowork/turn-state.ts';
import type { FlairComponent } from '#chat-model/flair.ts';
import { markdownToPlainText } from '#chat-model/markdown-to-plain-text.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { ChevronRight } from '#ui/design/icons/component-glyphs.ts';
import { Folder } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { ShimmerText } from '#ui/design/shimmer-text/shimmer-text.tsx';
import * as styles from './cards.css.ts';
import { coworkTurnAtom } from './cowork-turn.ts';
import { useTurnProgressText } from './use-turn-progress-text.ts';

/** Work that an agent does in a cloud folder: how far it is, and then what came of it. */
export function CoworkTaskCard({
  task,
}: {
  task: Extract<FlairComponent, { '.tag': 'cowork_background_task' }>;
}) {
  const navigate = useNavigate();
  const { session_id: sessionId = '', turn_id: turnId = '', title, folder_path: folder } = task;
  // Both ids travel as one JSON string, which coworkTurnAtom parses back into the pair.
  const turn = useAtomValue(coworkTurnAtom(JSON.stringify([sessionId, turnId])));
  const progress = useTurnProgressText(turn);
  // Stands below the hooks, which must run on each render. Without a session there is nowhere to
  // lead.
  if (!sessionId) return null;
  // Undefined means that nothing has arrived yet and counts as work. Null means that the cloud
  // gave an error for the turn, so nothing shimmers then and no outcome is looked for.
  const isAtWork = turn === undefined || turn?.status === 'loading' || turn?.status === 'live';
  const outcome = turn && !isAtWork && agentMessagesOf(turn.items.values()).final;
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
        {outcome && <span className={styles.outcome}>{markdownToPlainText(outcome)}</span>}
        {progress && isAtWork && <ShimmerText>{progress}</ShimmerText>}
        {progress && !isAtWork && <span className={styles.text}>{progress}</span>}
        {!progress && folder && <span className={styles.text}>{folder}</span>}
      </span>
      <UIIcon src={ChevronRight} size="small" />
    </StylelessButton>
  );
}
