import type { LucideIcon } from 'lucide-react';
import type { ReactNode } from 'react';
import * as styles from './preview.css.ts';

/** Where there is nothing to be seen: a blank preview might also be one that has failed. */
export function EmptyNote({
  Illustration,
  children,
}: {
  Illustration: LucideIcon;
  children: ReactNode;
}) {
  return (
    <div className={styles.empty} role="note">
      <Illustration size={28} strokeWidth={1.5} aria-hidden />
      {children}
    </div>
  );
}
