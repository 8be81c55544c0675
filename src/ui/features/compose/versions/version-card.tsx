/*
 * Draws one version of a draft as a button with its number, its changes and its age. It holds no
 * state: isShown comes from the parent and decides both aria-current, which the styles of the card
 * select on, and the wording of the label.
 */
import { formatTimeAgo } from '#i18n/time-text.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import type { DraftVersion } from '#services/compose/contract.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Document } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import * as styles from './version-card.css.ts';

interface VersionCardProps {
  version: DraftVersion;
  /** The version is the one in the editor. */
  isShown: boolean;
  onOpen: () => void;
}

/** Below an answer: the draft as it was then. */
export function VersionCard({ version, isShown, onOpen }: VersionCardProps) {
  const { t } = useTranslation();
  const { number, changeCount, time } = version;
  // A count of 0 belongs to a version that had no earlier text to be compared with, so it is
  // called the first one; a count of 2 is told as two changes.
  const change = changeCount
    ? t('compose_draft_version_changes', { count: changeCount })
    : t('compose_draft_version_first');
  return (
    <StylelessButton className={styles.card} aria-current={isShown} onClick={onOpen}>
      <UIIcon src={Document} size="small" />
      <span className={styles.texts}>
        <span className={styles.name}>{t('apps_v3_version_label', { number })}</span>
        <span className={styles.about}>
          {change} · {formatTimeAgo(time)}
        </span>
      </span>
      <span className={styles.state}>
        {t(isShown ? 'compose_draft_version_shown' : 'compose_open_draft')}
      </span>
    </StylelessButton>
  );
}
