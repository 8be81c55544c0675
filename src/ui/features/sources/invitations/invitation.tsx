import type { ReactNode } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { Close } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import * as styles from './invitation.css.ts';

export interface InvitationProps {
  title: string;
  text: string;
  icon?: ReactNode;
  /** Stands over the title. */
  above?: ReactNode;
  /** The place is narrow: the button stands below the text. */
  isEmbedded?: boolean;
  maxWidth?: string;
  /** The button doesn't stand out, as for something that is not about the chat itself. */
  isQuiet?: boolean;
  actionLabel: string;
  onAccept: () => void;
  onDismiss: () => void;
}

/** Something that would make chats better, with a way to put it away. */
export function Invitation({
  title,
  text,
  icon,
  above,
  isEmbedded = false,
  maxWidth,
  isQuiet = false,
  actionLabel,
  onAccept,
  onDismiss,
}: InvitationProps) {
  const { t } = useTranslation();
  const button = (
    <Button
      variant={isQuiet ? 'outline' : 'primary'}
      size={isEmbedded ? 'small' : 'medium'}
      onClick={onAccept}
    >
      {actionLabel}
    </Button>
  );
  return (
    <section
      className={joinClasses(styles.invitation, isEmbedded && styles.embedded)}
      style={{ maxWidth }}
      aria-label={title}
    >
      {icon}
      <div className={styles.texts}>
        {above}
        <p className={styles.title}>{title}</p>
        <p className={styles.text}>{text}</p>
        {isEmbedded && <div className={styles.buttonBelow}>{button}</div>}
      </div>
      {!isEmbedded && button}
      <IconButton
        variant="borderless"
        size="small"
        aria-label={t('aria_dismiss_icon')}
        onClick={onDismiss}
      >
        <UIIcon src={Close} size="small" />
      </IconButton>
    </section>
  );
}
