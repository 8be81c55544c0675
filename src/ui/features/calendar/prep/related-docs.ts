/*
 * Searches for documents related to a meeting and turns the hits into the results a brief shows.
 * The query is made of the title and a few attendees; hits that lack a needed field, and the
 * calendar entry of the meeting itself, are dropped. A failure is logged and gives an empty list,
 * so the brief can go on without documents.
 */
import { blankSearchResult } from '#api/blank-search-result.ts';
import type { SearchHit } from '#api/records/search-hit.ts';
import type { SearchResult } from '#api/search-result.ts';
import type { MeetingBriefInput } from '#meeting-model/meeting-brief-input.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { calendarApps } from '../events/use-calendar-events.ts';

const log = tagged('meeting-prep');

const mostDocuments = 5;
const longestQuery = 100;

/** Documents that the meeting may be about. Never fails. */
export async function fetchMeetingRelatedDocs(input: MeetingBriefInput): Promise<SearchResult[]> {
  try {
    const { results = [] } = await getp('hvk-api').callApiV2('nzqSearch', {
      query_text: queryOf(input),
    });
    // The meeting's own entry is filtered out before the cut to five, so it doesn't take a
    // document's place.
    return results
      .flatMap(({ query_result: found }) =>
        found?.['.tag'] === 'search_result' ? (toSearchResult(found) ?? []) : [],
      )
      .filter((found) => !isMeetingItself(found, input))
      .slice(0, mostDocuments);
  } catch (error) {
    log.errorRemoteNoPii('Failed to fetch related docs', error);
    return [];
  }
}

function queryOf({ title, attendees }: MeetingBriefInput): string {
  // An attendee without a name is searched for by the part of the email before the @.
  const people = attendees.slice(0, 2).map(({ name, email }) => name || email.split('@')[0]);
  // Empty parts are left out before joining. The cut at 100 characters comes last and may fall
  // inside a word.
  return [title, ...people].filter(Boolean).join(' ').slice(0, longestQuery);
}

function isMeetingItself(
  { title, connectorInfo }: SearchResult,
  meeting: MeetingBriefInput,
): boolean {
  // Both must hold: a document of the same title from another app is kept.
  return title === meeting.title && calendarApps.includes(connectorInfo.connectorName);
}

/** What a brief shows of a document, and keeps. Undefined for what can't be shown. */
function toSearchResult(hit: SearchHit): SearchResult | undefined {
  const { uuid, url, title, record_type: recordType, connector_info: app } = hit;
  if (!uuid || !url || !title || !recordType) return undefined;
  const connectorName = app?.connector_name ?? '';
  return {
    ...blankSearchResult,
    uuid,
    url,
    recordType,
    title: readableTitle(title, connectorName),
    connectorInfo: {
      connectorId: app?.connector_id ?? '',
      connectorType: app?.connector_type ?? '',
      connectorName,
      displayName: app?.display_name ?? '',
      connectorIconUrl: '',
      platform: null,
    },
  };
}

/** Chats without a name are called after their ids. */
function readableTitle(title: string, connectorName: string): string {
  const isChat = connectorName === 'slack' || connectorName === 'custom.teams';
  const name = title.trim();
  // Ids are matched with case and need seven characters or more: 'C0123456' counts as one, while
  // 'General' stays a title.
  if (!isChat || (!/^(?:mpdm-|message in )/i.test(name) && !/^[DCG][A-Z0-9]{6,}$/.test(name))) {
    return title;
  }
  // Only names that look like ids get here, so a leading D marks a direct chat; C and G ids and
  // 'message in' become 'Message'.
  return /^(?:mpdm-|d[a-z0-9])/i.test(name) ? 'Direct message' : 'Message';
}
