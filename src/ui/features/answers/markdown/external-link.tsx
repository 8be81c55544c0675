import type { ReactNode } from 'react';
import { getp } from '#mesh/services.ts';

export interface ExternalLinkProps {
  href?: string | undefined;
  children?: ReactNode;
}

/** A link of a text, which opens in the user's browser. */
export function ExternalLink({ href, children }: ExternalLinkProps) {
  if (!href) return children;
  return (
    <a
      href={href}
      rel="noreferrer"
      onClick={(event) => {
        event.preventDefault();
        void getp('result-actions').openURL(href);
      }}
    >
      {children}
    </a>
  );
}
