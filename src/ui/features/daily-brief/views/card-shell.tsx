/*
 * Lays out a card from the parts it is given: icon, label and actions in the head, then the title
 * and the content. It also puts the view mode on the element, so cards needn't pass it.
 */
import { useAtomValue } from 'jotai';
import type { ReactNode } from 'react';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { briefViewModeAtom } from '../cards/brief-state.ts';
import * as styles from './views.css.ts';

export interface BriefCardShellProps {
  icon: ReactNode;
  /** Names the kind of the card. */
  label: ReactNode;
  /**
   * Without one there is no heading at all, rather than an empty one.
   */
  title: ReactNode;
  /**
   * Drawn as it is between the head and the title, with no element around it, so it brings its own
   * layout.
   */
  beforeTitle?: ReactNode;
  className?: string;
  cardActions?: ReactNode;
  children?: ReactNode;
}

/** The frame of all cards. */
export function BriefCardShell({
  icon,
  label,
  title,
  beforeTitle,
  className,
  cardActions,
  children,
}: BriefCardShellProps) {
  // The hook sits within the markup but runs on each render. It mustn't move into a condition
  // there.
  return (
    <article
      className={joinClasses(styles.card, className)}
      data-view={useAtomValue(briefViewModeAtom)}
    >
      <header className={styles.head}>
        <span aria-hidden="true" className={styles.icon}>
          {icon}
        </span>
        <span className={styles.label}>{label}</span>
        {cardActions}
      </header>
      {beforeTitle}
      {title && <h3 className={styles.title}>{title}</h3>}
      {children}
    </article>
  );
}
