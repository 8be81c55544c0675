import type { ReactNode } from 'react';
import type { ItemStatus } from '#api/cowork-protocol/items.ts';
import type { Glyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import * as styles from './item-card.css.ts';
import { StatusMark } from './status-mark.tsx';

export interface ItemCardProps {
  icon: Glyph;
  label: string;
  /** The label is a command. */
  isCode?: boolean;
  status: ItemStatus;
  look: 'completed' | 'failed' | 'inProgress';
  /** A remark at the end of the line, such as how long it took. */
  note?: string | false | undefined;
  /** Details below the line. */
  children?: ReactNode;
}

/** Something that an agent does, on one line and perhaps more. */
export function ItemCard({ icon, label, isCode, status, look, note, children }: ItemCardProps) {
  return (
    <div className={styles.card} data-look={look}>
      <div className={styles.head}>
        <UIIcon src={icon} width={14} height={14} className={styles.icon} />
        <span className={isCode ? styles.command : styles.label} title={label}>
          {label}
        </span>
        <span className={styles.end}>
          {note}
          <StatusMark status={status} />
        </span>
      </div>
      <div className={styles.body}>{children}</div>
    </div>
  );
}

/** What takes several lines, such as a whole command. Long ones scroll. */
export function CardText({ children }: { children: string }) {
  return <pre className={styles.text}>{children}</pre>;
}
