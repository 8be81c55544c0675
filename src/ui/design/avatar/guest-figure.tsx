import type { SVGProps } from 'react';

/** Head and shoulders, for somebody without a photo or a name. */
export function GuestFigure(props: SVGProps<SVGSVGElement>) {
  return (
    <svg viewBox="0 0 24 24" aria-hidden="true" focusable="false" fill="currentColor" {...props}>
      <circle cx="12" cy="8.6" r="3.1" />
      <path d="M12 13c-3.6 0-6 2.2-6 5.4V24h12v-5.6c0-3.2-2.4-5.4-6-5.4Z" />
    </svg>
  );
}
