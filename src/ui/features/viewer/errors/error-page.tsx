import { FileWarning, type LucideIcon } from 'lucide-react';
import { type ReactNode, useRef } from 'react';
import { useTakeLostFocus } from '../controls/use-take-lost-focus.ts';
import * as styles from './error-page.css.ts';

export interface ErrorPageProps {
  Illustration?: LucideIcon;
  title: string;
  message?: string | undefined;
  /** Buttons that lead to the file by other ways. */
  children?: ReactNode;
}

/** In place of a preview: why there is none, and what can be done. */
export function ErrorPage({
  Illustration = FileWarning,
  title,
  message,
  children,
}: ErrorPageProps) {
  const page = useRef<HTMLDivElement>(null);
  useTakeLostFocus(page);
  return (
    <div ref={page} className={styles.page} role="alert" tabIndex={-1}>
      <Illustration className={styles.sign} size={32} strokeWidth={1.5} aria-hidden />
      <h2 className={styles.title}>{title}</h2>
      {message && <p className={styles.message}>{message}</p>}
      <div className={styles.ways}>{children}</div>
    </div>
  );
}
