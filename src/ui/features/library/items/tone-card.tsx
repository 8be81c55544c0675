/*
 * Draws one tone as a single button, so a click anywhere on the card calls onClick. The card keeps
 * no state: isSelected comes from the caller and drives both the data attribute that styles can
 * match and the badge after the byline.
 */
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { describeTone } from './describe-tone.ts';
import { ItemByline } from './item-byline.tsx';
import * as styles from './items.css.ts';
import type { LibraryTone } from './library-item.ts';
import { SelectedBadge } from './template-card.tsx';

export interface ToneCardProps {
  tone: LibraryTone;
  onClick: () => void;
  /** The tone is the one that the draft is written in. */
  isSelected: boolean;
}

/** A tone, and how it sounds. */
export function ToneCard({ tone, onClick, isSelected }: ToneCardProps) {
  return (
    <StylelessButton className={styles.toneCard} data-is-selected={isSelected} onClick={onClick}>
      <span>
        <span className={styles.name}>{tone.name}</span>
        <span className={styles.sound}>{describeTone(tone)}</span>
      </span>
      <ItemByline item={tone} />
      {isSelected && <SelectedBadge />}
    </StylelessButton>
  );
}
