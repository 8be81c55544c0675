/**
 * The user's collections of links: what every page needs of them.
 */

// Icons of links

export { getLinkFaviconUrl } from './links/favicon-url.ts';
export { LinkFavicon, type LinkFaviconProps, useLinkFaviconUrl } from './links/link-favicon.tsx';

// All stacks of the user, and their items

export {
  publishedStacksAtom,
  type StackItemsMap,
  stackItemsMapAtom,
  stacksAtom,
} from './lists/stack-lists.ts';
