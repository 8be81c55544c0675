import type { CurationRecord } from '#api/records/search-hit.ts';
import type { SearchResult } from '#api/search-result.ts';
import { isRecord } from '#mesh/is-record.ts';
import { stackIdOfLink } from '#stack-model/stack-link.ts';

/**
 * A found thing, from whichever source. What comes from this machine, from the calendar or as a
 * recommendation fills in only some of the fields.
 */
export type ShownResult = Partial<Omit<SearchResult, 'logicalType'>> &
  Pick<SearchResult, 'uuid' | 'title'> & {
    logicalType?: string | null | undefined;
    score?: number | null | undefined;
    /** Only applications on this machine have it. */
    desktopApplicationMetadata?: { type: string } | undefined;
  };

/** Somebody in a result. Records name the photo in two ways. */
export interface ShownPerson {
  displayName?: string | undefined;
  email?: string | undefined;
  profilePhotoUrl?: string | undefined;
  profileImageUrl?: string | undefined;
  /** For a group: how many people it has. */
  memberCount?: number | undefined;
}

/** What the user can narrow a search to by pressing a name. */
export interface ChosenPerson {
  /** Empty when the address isn't known. */
  email: string;
  displayName: string | undefined;
  profilePhotoUrl: string | undefined;
}

export type PersonHandler = (person: ChosenPerson) => void;

export function isDesktopLocalFileResult({ recordType }: ShownResult): boolean {
  return recordType?.['.tag'] === 'vesk_desktop_local_file';
}

export function isDesktopLocalFolder(result: ShownResult): boolean {
  const { type = '', itemTypes = [] } = result.desktopLocalFileMetadata ?? {};
  const isFolder = type === 'folder' || itemTypes.includes('public.folder');
  return isDesktopLocalFileResult(result) && isFolder;
}

/** Applications and pages of the system's settings. */
export function isDesktopApplicationResult({ desktopApplicationMetadata }: ShownResult): boolean {
  return desktopApplicationMetadata !== undefined;
}

export function isEventResult({ recordType }: ShownResult): boolean {
  return recordType?.['.tag'] === 'event';
}

export function isTimedEventResult(result: ShownResult): boolean {
  return isEventResult(result) && Boolean(result.startTime);
}

export function isMessageResult({ logicalType }: ShownResult): boolean {
  return logicalType === 'message' || logicalType === 'thread';
}

export function isEmailResult({ logicalType, fileTypeInfo }: ShownResult): boolean {
  return logicalType === 'email' || fileTypeInfo?.id === 'email';
}

export function isSlackMessageResult({ channel, brandedType }: ShownResult): boolean {
  return brandedType === 'SlackMessage' && Object.keys(channel ?? {}).length > 0;
}

export function isStackPageResult({ brandedType, id3p }: ShownResult): boolean {
  return brandedType === 'VeskStacksPage' && Boolean(id3p);
}

/** Under which a stack is shared that the result leads to. Not everybody who finds it says what it is. */
export function stackIdOfResult(result: ShownResult): string | undefined {
  return (isStackPageResult(result) && result.id3p) || stackIdOfLink(result.url ?? '');
}

export function isSummarizableResult({ summarizable }: ShownResult): boolean {
  return summarizable?.['.tag'] === 'yes_summarizable';
}

export function isBrowserHistoryResult({ recordType }: ShownResult): boolean {
  return recordType?.['.tag'] === 'browser_tab';
}

/** A message or an e-mail of which we know who wrote it. */
export function hasMessageAuthor(result: ShownResult): boolean {
  const { fileTypeInfo, sender, creator } = result;
  const isWritten = fileTypeInfo?.id === 'chat' || isEmailResult(result) || isMessageResult(result);
  return isWritten && isNamed(sender ?? creator);
}

export function isNamed(person: ShownPerson | undefined): boolean {
  return Boolean(person?.displayName || person?.email);
}

/** The confirmation by somebody of the company that it is correct. */
export function verificationOf({ curations = [] }: ShownResult): CurationRecord | undefined {
  return curations.find(isVerification);
}

function isVerification(value: unknown): value is CurationRecord {
  const type = isRecord(value) ? value.curation_type : undefined;
  return isRecord(type) && type['.tag'] === 'curation_type_verified';
}

/** Whether a result comes from what others have shared with the user, by its source index. */
export function isSharedSourceIndex(tag: string | undefined): boolean {
  return (
    tag === 'source_index_type_shared' ||
    tag === 'source_index_type_shared_usp' ||
    tag === 'source_index_type_shared_os'
  );
}
