import type { ReactNode } from 'react';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';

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
        openExternalUrl(href);
      }}
    >
      {children}
    </a>
  );
}
