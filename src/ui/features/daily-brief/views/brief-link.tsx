import type { ComponentPropsWithRef } from 'react';
import * as styles from './views.css.ts';

interface BriefLinkProps extends Omit<ComponentPropsWithRef<'a'>, 'href' | 'onClick'> {
  /** Where the link leads. Without it the text stands there alone. */
  url: string | undefined;
  onOpen: (url: string) => void;
}

/** A row or a name that leads out of the application. */
export function BriefLink({
  url,
  onOpen,
  className = styles.row,
  children,
  ...others
}: BriefLinkProps) {
  if (!url) return <span className={className}>{children}</span>;
  return (
    <a
      {...others}
      href={url}
      rel="noreferrer"
      className={className}
      onClick={(event) => {
        event.preventDefault();
        onOpen(url);
      }}
    >
      {children}
    </a>
  );
}
