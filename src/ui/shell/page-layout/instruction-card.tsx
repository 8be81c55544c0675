import type { ReactNode } from 'react';
import { redactRecordingClassName } from '#i18n/text-classes.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import type { Glyph } from '#ui/design/icons/glyph.tsx';
import { Stack } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import * as styles from './instruction-card.css.ts';

/** Longer descriptions are cut off, and whole in a tooltip. */
const longestDescription = 80;

export interface InstructionCardProps {
  title: string;
  /** An emoji or a glyph. Empty, or "emoji_cleared", when the user has chosen none. */
  icon: string | Glyph;
  description?: string;
  /** "dotted" for what is still to be made. */
  border?: 'normal' | 'dotted';
  /** The card only announces something. */
  isComingSoon?: boolean;
  accessories?: ReactNode;
  onClick?: () => void;
}

/** A card that suggests something to do. */
export function InstructionCard({
  title,
  icon,
  description = '',
  border = 'normal',
  isComingSoon = false,
  accessories,
  onClick,
}: InstructionCardProps) {
  const hasNoIcon = icon === '' || icon === 'emoji_cleared';
  return (
    <Tooltip
      title={description}
      ariaDescription=""
      isDisabled={description.length <= longestDescription}
    >
      <StylelessButton
        disabled={isComingSoon}
        data-border={border}
        className={joinClasses(styles.card, redactRecordingClassName)}
        onClick={onClick}
      >
        {accessories && <span className={styles.accessories}>{accessories}</span>}
        {typeof icon === 'string' && !hasNoIcon ? (
          <span className={styles.emoji}>{icon}</span>
        ) : (
          <UIIcon src={typeof icon === 'string' ? Stack : icon} size="large" />
        )}
        <span className={styles.title}>{title}</span>
        {description && <span className={styles.description}>{description}</span>}
      </StylelessButton>
    </Tooltip>
  );
}
InstructionCard.displayName = 'InstructionCard';
