/**
 * The omnibox: where people type what they look for.
 */

// An omnibox for a page

export { PageOmnibox, type PageOmniboxProps } from './page/page-omnibox.tsx';
export type { Omnibox } from './use-omnibox.ts';

// Parts of the launcher

export { OpenPersistentWindowButton } from './field/open-persistent-window-button.tsx';
