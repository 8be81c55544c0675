import type { ConnectorRecord } from '#api/records/connection.ts';
import type { Instant, SearchFilter } from '#api/search-filter.ts';
import { type PlainMessageKey, t } from '#i18n/i18n.ts';

type FilterOf<Type extends SearchFilter['type']> = Extract<SearchFilter, { type: Type }>;

/** Kinds of content, as they are offered. */
export const contentTypeOptions: readonly { key: string; label: PlainMessageKey }[] = [
  { key: 'document', label: 'document_content_type' },
  { key: 'image', label: 'image_content_type' },
  { key: 'stack', label: 'stack_content_type' },
  { key: 'email', label: 'email_content_type' },
  { key: 'messages', label: 'message_content_type' },
  { key: 'folder', label: 'folder_content_type' },
  { key: 'presentation', label: 'presentation_content_type' },
  { key: 'spreadsheet', label: 'spreadsheet_content_type' },
  { key: 'pdf', label: 'pdf_content_type' },
  { key: 'video', label: 'video_content_type' },
  { key: 'audio', label: 'audio_content_type' },
  { key: 'event', label: 'event_content_type' },
];

export interface TimeRange {
  key: string;
  title: string;
  start?: Instant | undefined;
  end?: Instant | undefined;
}

/** Times in which something was changed, as they are offered, counted back from now. */
export function lastUpdatedRanges(custom?: readonly [start?: Instant, end?: Instant]): TimeRange[] {
  const end = new Date();
  const daysAgo = (days: number) => new Date(end.getTime() - days * 86_400_000);
  const yearAgo = new Date(end);
  yearAgo.setFullYear(end.getFullYear() - 1);
  return [
    { key: 'any-date', title: t('last_updated_filter_any_date') },
    { key: 'last-24-hours', title: t('last_updated_filter_last_24_hours'), start: daysAgo(1), end },
    { key: 'last-7-days', title: t('last_updated_filter_last_7_days'), start: daysAgo(7), end },
    { key: 'last-30-days', title: t('last_updated_filter_last_30_days'), start: daysAgo(30), end },
    { key: 'last-90-days', title: t('last_updated_filter_last_90_days'), start: daysAgo(90), end },
    { key: 'last-12-months', title: t('last_updated_filter_last_12_months'), start: yearAgo, end },
    { key: 'custom', title: t('last_updated_filter_custom'), start: custom?.[0], end: custom?.[1] },
  ];
}

/** The filter in the language of the moment. */
export function contentTypeToFilter({
  key,
  label,
}: (typeof contentTypeOptions)[number]): FilterOf<'contentType'> {
  return { id: key, type: 'contentType', parameters: { key, label: t(label) } };
}

export function timeRangeToFilter({ key, ...range }: TimeRange): FilterOf<'lastUpdated'> {
  return { id: key, type: 'lastUpdated', parameters: range };
}

/** A filter may be days old, and "last 24 hours" would have ended then. */
export function countedFromNow(filter: SearchFilter): SearchFilter {
  if (filter.type !== 'lastUpdated') return filter;
  const range = lastUpdatedRanges().find(({ key }) => key === filter.id);
  return range?.start ? timeRangeToFilter(range) : filter;
}

/** Undefined for people without an e-mail address: they can't be told apart. */
export function personToFilter({
  email,
  displayName,
  profilePhotoUrl,
}: FilterOf<'person'>['parameters']): FilterOf<'person'> | undefined {
  if (!email) return undefined;
  return { id: email, type: 'person', parameters: { email, displayName, profilePhotoUrl } };
}

/** Undefined for an app without a type or a name. */
export function connectionToFilter({
  connector,
}: {
  connector?: ConnectorRecord | undefined;
}): FilterOf<'connector'> | undefined {
  const { type } = connector?.id_attrs ?? {};
  const { display_name: displayName, icon_src, icon_dark_src } = connector?.branding ?? {};
  if (!type || !displayName) return undefined;
  const parameters = {
    connectorId: type,
    displayName,
    ...(icon_src && { iconLightSrc: icon_src }),
    ...(icon_dark_src && { iconDarkSrc: icon_dark_src }),
  };
  return { id: type, type: 'connector', parameters };
}

/** The files of this machine among the apps that a search can be narrowed to. */
export const localFileConnectorId = 'vesk_desktop_local_file';
/** The pages that were visited in all browsers, among them. */
export const browserHistoryConnectorId = 'browser_history';

/** The filter in the language of the moment. Only for users who have their files searched. */
export function localFilesFilter(): FilterOf<'connector'> {
  const displayName = t('local_file_filter_display_name');
  const connectorId = localFileConnectorId;
  return { id: connectorId, type: 'connector', parameters: { connectorId, displayName } };
}
