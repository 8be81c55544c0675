/**
 * The rows of found things, and what they are made of. Search, chat and stacks draw theirs with it.
 */

// Rows

export { isMouseActiveAtom, useTrackMouseActivity } from './row/mouse-activity.ts';
export {
  type ActionHint,
  type ResultAction,
  ResultActions,
  type ResultActionsProps,
} from './row/result-actions.tsx';
export { ResultBody, type ResultBodyProps } from './row/result-body.tsx';
export { moveBetweenResults, resultSelector } from './row/result-focus.ts';
export { ResultRow, type ResultRowProps } from './row/result-row.tsx';
export {
  type RowActionName,
  SearchResultRow,
  type SearchResultRowProps,
} from './row/search-result-row.tsx';
export { useFirstView } from './row/use-first-view.ts';
export { VerificationMark, type VerificationMarkProps } from './row/verification-mark.tsx';

// Rows of the typeahead, and what is told of the chosen one

export {
  ResultPreviewTooltip,
  type ResultPreviewTooltipProps,
} from './preview/result-preview-tooltip.tsx';
export {
  calendarEventPreview,
  fullResultsPreview,
  itemPreview,
  queryPreview,
} from './preview/result-previews.tsx';
export { eventToResult } from './typeahead/event-to-result.ts';
export { newStackShortcutId, UrlShortcutIcon } from './typeahead/url-shortcut-icon.tsx';

// Pictures and films

export { ImageThumbnailCard, type ImageThumbnailCardProps } from './media/image-thumbnail-card.tsx';
export {
  TranscriptMatchesBadge,
  type TranscriptMatchesBadgeProps,
} from './media/transcript-matches-badge.tsx';
export { useVideoTranscriptState, videoTranscriptAtoms } from './media/video-transcript-state.ts';

// Icons

export {
  ConnectorIcon,
  type ConnectorIconProps,
  type GoogleDocKind,
  RemoteLogoIcon,
  ResultConnectorIcon,
  ResultFileTypeIcon,
  type ResultLogoProps,
  ResultSiteIcon,
  toGoogleDocKind,
} from './icons/connector-icon.tsx';
export { FilterIcon, type FilterIconProps } from './icons/filter-icon.tsx';
export type { IconContent, IconOwner } from './icons/resolve-result-icon.tsx';
export { ResultIcon, type ResultIconProps } from './icons/result-icon.tsx';
export { SearchResultIcon, type SearchResultIconProps } from './icons/search-result-icon.tsx';
export { type PreviewThumbnail, usePreviewThumbnail } from './icons/use-preview-thumbnail.ts';

// Facts

export { getBodyValue, getResultBodyText } from './facts/body-value.ts';
export { getMetadataField, type MetadataField } from './facts/metadata-field.ts';
export * from './facts/result-layouts.ts';
export { ResultMetadataLine, type ResultMetadataLineProps } from './facts/result-metadata-line.tsx';

// People

export {
  GuestFacepileOverlay,
  type GuestFacepileOverlayProps,
} from './people/guest-facepile-overlay.tsx';
export { MemberFacepile, type MemberFacepileProps } from './people/member-facepile.tsx';
export * from './people/order-attendees.ts';
export { avatarOf, avatarTextOf, nameOf, PersonAvatar } from './people/person-avatar.tsx';
export { PersonMention, type PersonMentionProps } from './people/person-mention.tsx';
export * from './people/result-person.ts';

// Texts

export { formatTimeAgo } from '#i18n/time-text.ts';
export * from './matches/find-words.ts';
export { HighlightedText, type HighlightedTextProps } from './matches/highlighted-text.tsx';
export { HighlightedTitle, type HighlightedTitleProps } from './matches/highlighted-title.tsx';
export {
  decodeEntities,
  extractHighlightTerms,
  splitAtMarks,
  withoutMarks,
} from './matches/marked-text.ts';
export { SnippetText, type SnippetTextProps } from './matches/snippet-text.tsx';
export * from './texts/clock-times.ts';
export { type DateRange, useCustomDateRange } from './texts/custom-date-range.ts';
export * from './texts/event-times.ts';
export * from './texts/result-paths.ts';
export { getResultTypeLabel } from './texts/result-type-label.ts';
export * from './texts/update-times.ts';

// What users do with results

export {
  describeFilters,
  getResultPositions,
  isMediaGridView,
  type ReportedResult,
  type RowEventDetails,
  type SearchEventContext,
  titleForEvents,
} from './events/result-event-properties.ts';
export * from './events/result-events.ts';
export {
  type OpenEvent,
  type RowEvent,
  type TypeaheadRowEvent,
  type TypeaheadRowProperties,
  useSearchResultEvents,
} from './events/use-search-result-events.ts';

// What a result is

export * from './detected-filters.ts';
export * from './shown-result.ts';

// Keys

export * from './keyboard/dispatch-keyboard-shortcut.ts';
export { handleResultKeys } from './keyboard/handle-result-keys.ts';
export * from './keyboard/keymaps.ts';
export { getShortcutText } from './keyboard/shortcut-text.ts';

// Links

export { useUrlMetadata } from './links/use-url-metadata.ts';
