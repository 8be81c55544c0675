/*
 * Shows the title of the chat's draft as a button that opens and closes the draft. DraftCard draws
 * nothing without a draft, and CardWithoutVersion steps aside as soon as the conversation has
 * versions.
 */
import { getDraftTitle } from '#chat-model/markdown-draft.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { ChevronRight } from '#ui/design/icons/component-glyphs.ts';
import { Document } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { useHasDraftVersions } from '#ui/features/compose/entry.ts';
import type { WriteDraft } from './use-write-draft.ts';
import * as styles from './write-pane.css.ts';

interface DraftCardProps {
  conversationId: string;
  write: WriteDraft;
}

/** Below the messages: the draft that they are about, unless it has a card where it was written. */
export function DraftCard({ conversationId, write }: DraftCardProps) {
  // The check stands outside the inner component, so its hooks run only when there is a draft. An
  // empty string renders as nothing.
  return write.draft && <CardWithoutVersion conversationId={conversationId} write={write} />;
}

function CardWithoutVersion({ conversationId, write }: DraftCardProps) {
  const { t } = useTranslation();
  const hasVersion = useHasDraftVersions(conversationId);
  const { draft, isShown, setIsShown } = write;
  // Comes after the hooks, which React needs in the same order at each render.
  if (hasVersion) return null;
  return (
    <StylelessButton
      className={styles.openDraft}
      aria-pressed={isShown}
      onClick={() => setIsShown(!isShown)}
    >
      <UIIcon src={Document} size="small" />
      <span className={styles.draftName}>
        {getDraftTitle(draft) || t('shared_conversation_draft_label')}
      </span>
      <UIIcon src={ChevronRight} size="small" />
    </StylelessButton>
  );
}
