/*
 * Turns workspace items into the records that clients get as search results. toHit describes the
 * item itself and knows nothing of a query; toEntry adds the score and, through matchesOf, the
 * places where the searched words stand. All marking goes through mark, and a text that comes back
 * unchanged counts as one without a match.
 */
import type { SearchHit, SearchHitEntry } from '#api/records/search-hit.ts';
import { capitalize } from '#runtime/text/capitalize.ts';
import { workApps } from '../apps/app-catalogue.ts';
import { toSegments } from '../files/transcript.ts';
import type { RequestContext } from '../request-context.ts';
import { contentTypeOf, type WorkspaceItem } from '../workspace/generate-items.ts';
import { previewAddress } from '../workspace/item-addresses.ts';
import { type Found, searchedWords } from '../workspace/workspace.ts';
import { curationsOf } from './curations.ts';
import { chaptersOf } from './media-routes.ts';

/** `score` is between 0 and 1. */
export function toEntry(
  { item, score }: Found,
  context: RequestContext,
  query = '',
): SearchHitEntry {
  // Without a query the entry has no marks, which suits browsing and search by picture.
  const hit = toHit(item, context);
  return {
    relevance_score: score,
    query_result: {
      '.tag': 'search_result',
      ...hit,
      relevance_score: score,
      ...matchesOf(item, query),
    },
  };
}

/**
 * Optional fields are spread in only if the item has a value for them, so clients see a missing
 * key and not an undefined one. The item's id serves as all three ids, and its author as both
 * creator and last modifier.
 */
export function toHit(item: WorkspaceItem, context: RequestContext): SearchHit {
  // The path gives the folders without the file's name: "/Projects/Atlas/Plan.md" becomes
  // "Projects" and "Atlas".
  const { author, attendees, channel, status, mimeType, startsAt, endsAt, path } = item;
  const person = { display_name: author.name, email: author.email };
  const { displayName } = workApps[item.app];
  const type = contentTypeOf(item);
  return {
    uuid: item.id,
    id_3p: item.id,
    upstream_id: item.id,
    title: item.title,
    url: item.url,
    description: item.body.slice(0, 300),
    body: item.body,
    connector_info: {
      connector_id: item.app,
      connector_name: item.app,
      connector_type: { '.tag': item.app },
      display_name: displayName,
      platform: { '.tag': 'duarc' },
    },
    record_type: { '.tag': item.kind === 'event' ? 'event' : 'document' },
    logical_type: item.kind === 'recording' ? 'file' : item.kind,
    branded_type: type,
    file_type_info: { id: type, display_name: capitalize(type) },
    summarizable: { '.tag': item.body ? 'yes_summarizable' : 'not_summarizable' },
    creator: person,
    last_modifier: person,
    ...((item.kind === 'email' || item.kind === 'message') && { sender: person }),
    updated_at_ms: item.updatedAt,
    provider_updated_at_ms: item.updatedAt,
    provider_created_at_ms: item.createdAt,
    ...(item.project && { parent: { display_name: item.project } }),
    curations: curationsOf(item.id, context),
    ...(path && { virtual_path: path.split('/').slice(1, -1) }),
    ...(mimeType && { mime_type: mimeType }),
    preview_url: previewAddress(item, context),
    ...(channel && {
      channel: {
        id: channel,
        name: channel,
        url: `https://chat.example/${channel}`,
        type: { '.tag': 'channel_type_public' },
      },
    }),
    ...(status && { status }),
    ...(startsAt && { start_time: startsAt }),
    ...(endsAt && { end_time: endsAt }),
    ...(attendees && {
      attendees: attendees.map(({ name, email }) => ({ display_name: name, email })),
      attendees_count: attendees.length,
      conference_links: [{ link: `https://meet.example/${item.id}` }],
    }),
  };
}

/** Where the words of the query stand: in the text, in what is spoken, in a picture. */
function matchesOf(item: WorkspaceItem, query: string): SearchHit {
  // From here on the query counts just as a list of words; the helpers below never see it.
  const words = searchedWords(query);
  const body = surroundings(item.body, words);
  const { transcript = [], ocrText } = item;
  // These are the original lines. They are marked again further down, on copies, so that the
  // item's transcript stays as it is.
  const heard = transcript.filter(({ text }) => mark(text, words) !== text);
  const read = ocrText && mark(ocrText, words);
  // Chapters get their index before those without a match are dropped, so episode_index remains
  // the place in the whole video. If just the third chapter matches, its index is 2.
  return {
    ...((body || read) && {
      highlights: {
        ...(body && { body: { text: [body] } }),
        ...(read && read !== ocrText && { ocr_text: { text: [read] } }),
      },
    }),
    ...(ocrText && { ocr_result: { ocr_text: ocrText, matched_on_ocr: read !== ocrText } }),
    ...(heard.length > 0 && {
      transcript_highlights: {
        segments: toSegments(heard.map((line) => ({ ...line, text: mark(line.text, words) }))),
      },
    }),
    ...(item.mimeType?.startsWith('video/') && {
      video_summary_search_results: {
        video_level_summary_result: { summary_text_highlight_fragment: item.body },
        episode_summary_results: chaptersOf(item)
          .map((chapter, index) => ({
            episode_index: index,
            episode_start_time_seconds: chapter.start,
            episode_end_time_seconds: chapter.end,
            summary_text_highlight_fragment: mark(chapter.text, words),
            full_summary_text: chapter.text,
          }))
          .filter(
            (chapter) => chapter.summary_text_highlight_fragment !== chapter.full_summary_text,
          ),
      },
    }),
  };
}

/**
 * Puts em tags around every word that begins with one of the given words, to the end of that word:
 * "tide" marks all of "Tidewatch", but nothing in "riptide". Case does not matter.
 */
function mark(text: string, words: readonly string[]): string {
  // Without this, the empty choice in the pattern would match at each word and mark the whole
  // text.
  if (words.length === 0) return text;
  const beginning = new RegExp(`(?<![\\p{L}\\p{N}])(?:${words.join('|')})[\\p{L}\\p{N}]*`, 'giu');
  return text.replace(beginning, '<em>$&</em>');
}

/** The marked text around its first match, cut between words. */
function surroundings(body: string, words: readonly string[]): string | undefined {
  const marked = mark(body, words);
  // Positions are counted in the marked text, tags included. Nothing before the first mark has a
  // tag, so the cut before it cannot split one.
  const at = marked.indexOf('<em>');
  if (at < 0) return undefined;
  // Up to 60 characters lead to the match. If there were more, the first word is probably cut in
  // two, and an ellipsis takes its place.
  const start = marked.slice(Math.max(0, at - 60), at);
  const before = at > 60 ? start.replace(/^\S*\s/, '… ') : start;
  // The 5 is the length of the closing tag, which belongs to the excerpt.
  const end = marked.indexOf('</em>', at) + 5;
  // Not through the middle of another mark.
  const after = marked.slice(end, end + 100).replace(/<[^>]*$|<em>(?!.*<\/em>).*$/s, '');
  // Compared after the trimming above, so a mark that was dropped there counts as cut text, too,
  // and gets an ellipsis.
  const isCut = end + after.length < marked.length;
  return before + marked.slice(at, end) + (isCut ? after.replace(/\s\S*$/, ' …') : after);
}
