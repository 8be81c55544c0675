import { type ReactNode, useId } from 'react';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import * as styles from './global-navigation.css.ts';

export interface NavigationSectionProps {
  /** A text, or a button that leads to the page with all of them. */
  title: ReactNode;
  /** At the end of the title, such as a button that adds one. */
  action?: ReactNode;
  /** Rows: each a `SubNavButton` or a list item of its own. */
  children: ReactNode;
}

/** A block of the navigation, below its rows: the user's latest things of one kind. */
export function NavigationSection({ title, action, children }: NavigationSectionProps) {
  const id = useId();
  return (
    <section aria-labelledby={id} className={styles.navigationSection}>
      <div className={styles.sectionHead}>
        <h2 id={id} className={styles.sectionTitle}>
          {title}
        </h2>
        {action}
      </div>
      <ul className={styles.sectionRows}>{children}</ul>
    </section>
  );
}

export interface NavigationRowSkeletonsProps {
  /** Pixels: how wide the texts of the rows will be. */
  widths: readonly number[];
  /** The rows will have a picture before their text. */
  hasTile?: boolean;
}

/** As high as the rows that will stand there. */
export function NavigationRowSkeletons({ widths, hasTile = false }: NavigationRowSkeletonsProps) {
  return widths.map((width) => (
    <li key={width} aria-hidden="true" className={styles.rowSkeleton}>
      {hasTile && <Skeleton.Box width={20} height={20} withBorderRadius="xsmall" />}
      <Skeleton.Box width={width} height={10} />
    </li>
  ));
}
