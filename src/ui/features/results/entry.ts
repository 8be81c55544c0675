import type { ReactElement, ReactNode } from 'react';
import type { CurationRecord } from '#api/records/search-hit.ts';
import type { SearchFilter } from '#api/search-filter.ts';
import type { TileSize } from '#ui/design/icon-tile/tile-size.ts';
import type { PersonHandler, ShownPerson, ShownResult } from './shown-result.ts';

/**
 * The rows of found things, and what they are made of. Search, chat and stacks draw theirs with it.
 */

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
  verification?: CurationRecord;
  /** In place of the facts below the title. */
  customMetadata?: ReactNode;
  footer?: ReactNode;
  hasSimilarResults?: boolean;
  actionSurfaceComponent?: string;
}
export declare function SearchResultRow(props: SearchResultRowProps): ReactElement;

// Texts

export { formatTimeAgo } from '#i18n/time-text.ts';
export * from './matches/find-words.ts';
export { HighlightedText, type HighlightedTextProps } from './matches/highlighted-text.tsx';
export { HighlightedTitle, type HighlightedTitleProps } from './matches/highlighted-title.tsx';
export { decodeEntities, findMarkedTerms, splitAtMarks } from './matches/marked-text.ts';
export { SnippetText, type SnippetTextProps } from './matches/snippet-text.tsx';
export { TitleHighlight, type TitleHighlightProps } from './matches/title-highlight.tsx';
export * from './texts/clock-times.ts';
export * from './texts/event-times.ts';
export * from './texts/result-paths.ts';
export * from './texts/update-times.ts';
export * from './texts/week-start.ts';

export declare function getResultTypeLabel(result: ShownResult): string;

// What a result is

export * from './detected-filters.ts';
export * from './people/order-attendees.ts';
export * from './people/result-person.ts';
export * from './shown-result.ts';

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
