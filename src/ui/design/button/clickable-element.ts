import type { ButtonHTMLAttributes } from 'react';

export interface ClickableOptions {
  href: string | undefined;
  isDisabled: boolean;
  type?: ButtonHTMLAttributes<HTMLElement>['type'];
  target?: string | undefined;
  rel?: string | undefined;
}

/**
 * The element of a control that is clicked: a link where it leads somewhere, else a button. A
 * disabled link has no address, as links can't be disabled otherwise.
 */
export function clickableElement({ href, isDisabled, type, target, rel }: ClickableOptions) {
  if (href === undefined) {
    return { tagName: 'button', attributes: { type: type ?? 'button', disabled: isDisabled } };
  }
  if (isDisabled) return { tagName: 'a', attributes: { role: 'link', 'aria-disabled': true } };
  // A page that we open gets no hold on ours.
  const safeRel = rel ?? (target === '_blank' ? 'noopener noreferrer' : undefined);
  return { tagName: 'a', attributes: { href, target, rel: safeRel } };
}
