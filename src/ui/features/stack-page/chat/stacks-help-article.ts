/*
 * Looks up the link metadata of the help article and turns the results into source documents for a
 * chat. An error on the way is reported silently and ends in an empty list, so callers need no
 * catch of their own.
 */
import { chatSourceToDocument, toSearchResultSources } from '#chat-model/chat-source.ts';
import type { SourceDocument } from '#chat-model/source-document.ts';
import { getp } from '#mesh/services.ts';
import { ensureErrorObject, reportNonFatalErrorSilently } from '#runtime/errors/report.ts';
import { stacksArticleUrl } from '#ui/features/stack-sharing/entry.ts';

/** What the makers write about stacks, for the assistant to read. Empty when it can't be had. */
export async function resolveStacksHelpArticleSources(): Promise<SourceDocument[]> {
  try {
    // The default covers a response without results: that gives an empty list too, but without a
    // report.
    const { results = [] } = await getp('hvk-api').callApiV2('nzqGetLinkMetadata', {
      url_or_uuids: [{ link_type: { '.tag': 'url', url: stacksArticleUrl() } }],
    });
    return toSearchResultSources(results).map(chatSourceToDocument);
  } catch (error) {
    const tags = { feature: 'stacks' };
    reportNonFatalErrorSilently(
      ensureErrorObject(error),
      'Failed to resolve help article metadata',
      tags,
    );
    return [];
  }
}
