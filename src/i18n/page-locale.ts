import { isEmbeddedIframe } from '#runtime/page-host.ts';
import { isSupportedLocale, type SupportedLocale, toLocaleTag } from './locales.ts';

/** What a page's own surroundings say about its language. Tests hand over their own. */
export interface PageSurroundings {
  /** Another site shows the page as a part of its own. */
  embedded: boolean;
  /** The address from "?" on. */
  query: string;
  /** The browser's languages, the preferred one first. */
  languages: readonly string[];
}

/** Undefined in processes without a page. */
export function pageSurroundings(): PageSurroundings | undefined {
  if (typeof window === 'undefined') return undefined;
  return {
    embedded: isEmbeddedIframe(),
    query: window.location.search,
    languages: window.navigator.languages,
  };
}

/** The language that a site asks for when it embeds one of our pages. */
export function embeddedPageLocale(page: PageSurroundings): SupportedLocale | undefined {
  if (!page.embedded) return undefined;
  return supported(toLocaleTag(new URLSearchParams(page.query).get('locale') ?? ''));
}

/** The first language that matches exactly: "fr" says nothing about Canadian French. */
export function browserLocale(page: PageSurroundings): SupportedLocale | undefined {
  return page.languages
    .map((code) => supported(code === 'en-US' ? 'en' : code))
    .find((code) => code !== undefined);
}

function supported(code: string): SupportedLocale | undefined {
  return isSupportedLocale(code) ? code : undefined;
}
