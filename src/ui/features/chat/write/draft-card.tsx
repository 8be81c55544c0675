import { useTranslation } from '#i18n/use-translation.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { ChevronRight } from '#ui/design/icons/component-glyphs.ts';
import { Document } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import type { WriteDraft } from './use-write-draft.ts';
import * as styles from './write-pane.css.ts';

/** Below the messages: the draft that they are about. */
export function DraftCard({ write }: { write: WriteDraft }) {
  const { t } = useTranslation();
  const { draft, isShown, setIsShown } = write;
  if (!draft) return null;
  const [firstLine = ''] = draft.trim().split('\n');
  return (
    <StylelessButton
      className={styles.openDraft}
      aria-pressed={isShown}
      onClick={() => setIsShown(!isShown)}
    >
      <UIIcon src={Document} size="small" />
      <span className={styles.draftName}>
        {firstLine.replace(/^#+\s*|[*_`]/g, '') || t('shared_conversation_draft_label')}
      </span>
      <UIIcon src={ChevronRight} size="small" />
    </StylelessButton>
  );
}
