import type { ReactElement, ReactNode } from 'react';
import type { SearchFilter } from '#api/search-filter.ts';
import type { SearchResult } from '#api/search-result.ts';
import type { TileSize } from '#ui/design/icon-tile/tile-size.ts';

/**
 * The rows of found things, and what they are made of. Search, chat and stacks draw theirs with it.
 */

/** A found thing, from whichever source. Recommendations and files of this machine fill in less. */
export type ShownResult = Partial<Omit<SearchResult, 'logicalType'>> &
  Pick<SearchResult, 'uuid' | 'title'> & { logicalType?: string | null | undefined };

/** Records name the photo in two ways. */
export interface ShownPerson {
  displayName?: string | undefined;
  email?: string | undefined;
  profilePhotoUrl?: string | undefined;
  profileImageUrl?: string | undefined;
}

export type PersonHandler = (person: {
  email: string;
  displayName: string | undefined;
  profilePhotoUrl: string | undefined;
}) => void;

// Rows

export interface ResultAction {
  /** Unique in the row. */
  key: string;
  /** Of an icon its accessible name and tooltip, else the text on the button. */
  title: string;
  icon: ReactElement;
  /** An icon when absent. */
  isLabelled?: boolean;
  /** "enter" when it was pressed with the keyboard. */
  onClick: (method: 'click' | 'enter') => void;
  disabled?: boolean;
  /** Shows also while the row's other actions don't. */
  persistent?: boolean;
  hidden?: boolean;
  /** What tells new users of the action, until they dismiss it. */
  tooltip?: () => Promise<{ key: string; title: string; message: string }>;
}

export type RowActionName = 'copy' | 'addToStack' | 'summarize' | 'preview';

export interface SearchResultRowProps {
  result: ShownResult;
  query: string;
  onLaunch?: (method: 'click' | 'enter') => void;
  /** The actions that the row offers, in this order. */
  displayActions?: readonly RowActionName[];
  onCopyResult?: (result: ShownResult) => void;
  /** Called once, when the row has come into view. */
  onShownResult?: (result: ShownResult) => void;
  onAddToStack?: (result: ShownResult) => void;
  onSummarize?: (result: ShownResult) => void;
  onPreview?: (result: ShownResult) => void;
  onClickPerson?: PersonHandler;
  onResultMouseEnter?: () => void;
  activeFilters?: readonly SearchFilter[];
  /** For the participants of direct messages, which leave the user out. */
  currentUserNames?: readonly string[];
  size?: 'small' | 'medium';
  iconSize?: TileSize;
  /** Only shows: no launch and no actions. */
  displayOnly?: boolean;
  verification?: Verification;
  /** In place of the facts below the title. */
  customMetadata?: ReactNode;
  footer?: ReactNode;
  hasSimilarResults?: boolean;
  actionSurfaceComponent?: string;
}
export declare function SearchResultRow(props: SearchResultRowProps): ReactElement;

export interface Verification {
  updated_by?: { display_name?: string; email?: string; profile_image_url?: string };
  /** Milliseconds since the epoch. */
  updated_at_ms?: number;
}

// Texts

/** Such as "5 minutes ago", later a date. Empty for what is no time. */
export declare function formatTimeAgo(
  time: number,
  options?: { capitalize?: boolean; abbreviateTime?: boolean; abbreviateDate?: boolean },
): string;
export declare function formatUpdatedAgo(time: number | null | undefined, isBare?: boolean): string;
export declare function formatDateAtTime(time: number): string;
export declare function formatTimeOfDay(time: number): string;
/** Such as "9:30am - 10:00am · in 25 min". */
export declare function formatCalendarSubtitle(event: EventTimes): string;
export declare function getResultTypeLabel(result: ShownResult): string;

export interface EventTimes {
  isAllDay?: boolean | null | undefined;
  startTime?: number | null | undefined;
  endTime?: number | null | undefined;
}

export interface HighlightedTitleProps {
  title?: string;
  query?: string;
  textSize?: 'small' | 'medium' | 'large';
}
/** One line with the query's words emphasised. */
export declare function HighlightedTitle(props: HighlightedTitleProps): ReactElement;

export interface SnippetTextProps {
  textToHighlight: string;
  textSize?: 'small' | 'medium' | 'large';
  onClick?: () => void;
  color?: 'subtle' | 'standard';
  sanitizeMarkdown?: boolean;
  numOfLines?: 1 | 2;
  removeBoldText?: boolean;
}
/** A passage with the matching words emphasised. */
export declare function SnippetText(props: SnippetTextProps): ReactElement;

export interface ResultMetadataLineProps {
  result: ShownResult;
  onClickPerson?: PersonHandler;
  activeFilters?: readonly SearchFilter[];
  currentUserNames?: readonly string[];
  hasSimilarResults?: boolean;
}
/** The facts below a title. */
export declare function ResultMetadataLine(props: ResultMetadataLineProps): ReactElement;

// Icons

export interface SearchResultIconProps {
  result: ShownResult;
  size?: TileSize;
  thumbnailUrl?: string | undefined;
  shouldFetchThumbnail?: boolean;
  actionSurfaceComponent?: string;
  hasBackground?: boolean;
  hasBorder?: boolean;
  isBadgeHidden?: boolean;
  /** Small icons have one too. */
  overrideAlwaysBadge?: boolean;
  isTypeaheadDisplay?: boolean;
}
/** What a result is and where it comes from. */
export declare function SearchResultIcon(props: SearchResultIconProps): ReactElement;

export interface ConnectorIconProps {
  connectorName: string;
  /** Pixels. */
  size?: number;
  iconUrl?: string | undefined;
}
export declare function ConnectorIcon(props: ConnectorIconProps): ReactElement;

// People

export interface MemberFacepileProps {
  members: readonly ShownPerson[];
  size?: 'xsmall' | 'small' | 'medium' | 'large';
  maxMembersToShow?: number;
  maxNumberToShow?: number;
  /** Without a person for the number of those that aren't shown. */
  onAvatarClick?: (person?: ShownPerson) => void;
}
export declare function MemberFacepile(props: MemberFacepileProps): ReactElement;
