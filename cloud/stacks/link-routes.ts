/*
 * Describes links and proposes new ones for stacks. Links to things in the workspace get their
 * stored details, while for other pages a title is derived from the address alone. The handlers
 * that take urls first pass them through one check, which refuses the request if an entry isn't a
 * text.
 */
import type { StackLinkMetadata } from '#api/routes/stacks.ts';
import { capitalize } from '#runtime/text/capitalize.ts';
import { checkArgument } from '../cloud-error.ts';
import type { RouteHandlers } from '../cloud-part.ts';
import type { RequestContext } from '../request-context.ts';
import { previewAddress } from '../workspace/item-addresses.ts';
import { Workspace } from '../workspace/workspace.ts';
import { suggestLinks, suggestStacks } from './suggestions.ts';

/** What is known of the things that links lead to, and which links would fit into a stack. */
export const linkRoutes: RouteHandlers = {
  /** Links that the search doesn't know are answered without a result. */
  stacksGetEntityMetadataByLinks({ urls }, context) {
    const workspace = new Workspace(context.store);
    return {
      results: checkUrls(urls).map((url): StackLinkMetadata => {
        const item = workspace.findByUrl(url);
        // The input is sent back even without a result, so the answer has one entry for each url,
        // in the same order.
        if (!item) return { input: { url } };
        return {
          input: { url },
          result: {
            entity_id: { uuid: item.id },
            web_url: item.url,
            title: item.title,
            updated_at: item.updatedAt,
            summarizable_result: { status: { '.tag': item.body ? 'ok' : 'not_summarizable' } },
            preview_url_result: { preview_url: previewAddress(item, context) },
          },
        };
      }),
    };
  },

  stacksGetMetadataForUrls: ({ urls }, context) => ({ url_metadata: readPages(urls, context) }),
  stacksGetMetadataForPublicUrls: ({ urls }, context) => ({
    url_metadata: readPages(urls, context),
  }),

  stacksGetContentSuggestions: (request, context) => ({
    content_suggestions: suggestLinks(request, context),
    request_id: context.requestId,
  }),
  // Suggestions without an id are compared as an empty text, so they stay unless the caller
  // dismisses that very text.
  stacksGetAutoStackSuggestions: ({ dismissed_prediction_ids = [] }, context) => ({
    suggestions: suggestStacks(context).filter(
      ({ prediction_id = '' }) => !dismissed_prediction_ids.includes(prediction_id),
    ),
  }),
};

/** Nothing is fetched: the cloud makes up what a page would call itself. */
function readPages(urls: readonly string[], { store, origin, isSignedIn }: RequestContext) {
  const workspace = new Workspace(store);
  return checkUrls(urls).flatMap((url) => {
    // Texts that are no url are dropped, so the answer can be shorter than the request. Callers
    // have to match by the url in each entry, not by position.
    if (!URL.canParse(url)) return [];
    const { hostname, pathname } = new URL(url);
    // What colleagues write is nothing for strangers.
    const known = isSignedIn ? workspace.findByUrl(url)?.title : undefined;
    // Empty parts are filtered out, so a slash at the end does no harm. For
    // "/docs/team-plan_v2.pdf" the last part is "team-plan_v2.pdf", which becomes "team plan v2"
    // before it is capitalized. An address without a path leaves an empty title, and the host name
    // takes its place.
    const last = readable(pathname.split('/').filter(Boolean).at(-1) ?? '');
    const words = last.replace(/\.\w+$/, '').replace(/[-_+]+/g, ' ');
    const title = words && capitalize(words);
    return {
      url,
      title: known ?? (title || hostname),
      favicon_url: `${origin}/favicons/${encodeURIComponent(hostname)}`,
    };
  });
}

/** Addresses have letters such as "ü" as "%C3%BC". */
function readable(part: string): string {
  // decodeURIComponent throws on a percent sign that starts no valid sequence, as in "100%". Such
  // a part is used undecoded, so one odd address doesn't fail the whole list.
  try {
    return decodeURIComponent(part);
  } catch {
    return part;
  }
}

/**
 * An empty list passes. The check also narrows the type, which is what lets the function return
 * urls as texts.
 */
function checkUrls(urls: unknown): string[] {
  checkArgument(
    Array.isArray(urls) && urls.every((url) => typeof url === 'string'),
    'urls must be a list of texts',
  );
  return urls;
}
