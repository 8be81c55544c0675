import type { ReactNode } from 'react';
import { useAnnounced } from '#ui/design/announce/use-announced.ts';
import { Button } from '#ui/design/button/button.tsx';
import type { Glyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import * as styles from './messages.css.ts';

export interface SearchMessagePanelProps {
  icon: Glyph;
  title: string;
  subtitle?: ReactNode;
  actionText?: string | undefined;
  onActionClick?: (() => void) | undefined;
  /** Some were found all the same: they come close below. */
  isAboveResults?: boolean;
}

/** In place of results: why there are none, and what can be done. */
export function SearchMessagePanel({
  icon,
  title,
  subtitle,
  actionText,
  onActionClick,
  isAboveResults = false,
}: SearchMessagePanelProps) {
  useAnnounced(title);
  return (
    <div className={styles.panel({ isAboveResults })}>
      <UIIcon src={icon} width={32} height={32} strokeWidth={1.25} />
      <strong className={styles.panelTitle}>{title}</strong>
      {subtitle}
      {actionText && onActionClick && (
        <Button variant="opacity" className={styles.panelAction} onClick={onActionClick}>
          {actionText}
        </Button>
      )}
    </div>
  );
}
