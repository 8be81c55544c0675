/*
 * Draws the attribution of a card, with the initials of a person before it when the footer has a
 * name.
 */
import { getInitials } from '#runtime/text/person-name.ts';
import { Avatar } from '#ui/design/avatar/avatar.tsx';
import { pickAvatarPalette } from '#ui/design/avatar/avatar-palette.ts';
import type { DailyBriefFooter } from '../cards/brief-card.ts';
import * as styles from './views.css.ts';

/** Who has changed it, and when. */
export function BriefCardFooter({ footer }: { footer: DailyBriefFooter }) {
  const { attribution, avatarName } = footer;
  // The name serves just the initials and the colour. The attribution is drawn in either case, so
  // it has to make sense without the avatar.
  return (
    <footer className={styles.footer}>
      {avatarName && (
        <Avatar size="xsmall" alt="" hasNoOutline colorPalette={pickAvatarPalette(avatarName)}>
          {getInitials(avatarName)}
        </Avatar>
      )}
      <span className={styles.cut}>{attribution}</span>
    </footer>
  );
}
