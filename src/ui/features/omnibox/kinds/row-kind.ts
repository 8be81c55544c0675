import type { ReactNode } from 'react';
import type { SearchFilter } from '#api/search-filter.ts';
import type { ResultType, TypeaheadResult } from '#typeahead/model.ts';
import type { PreviewPanelProps } from '#ui/design/preview-panel/preview-panel.tsx';
import type { LaunchContext } from '../launch/launch-context.ts';

/** What users see of a kind of rows, and what they can do with it. `#typeahead/row-rules.ts` ranks them. */
export interface RowKind<Type extends ResultType> {
  /** Absent for rows that only tell the omnibox something. */
  display?(row: TypeaheadResult<Type>, typed: TypedText): DisplayResult;
  /** Beside the list, whether the row is the right one. Absent where the row says it all. */
  preview?(row: TypeaheadResult<Type>, context: PreviewContext): PreviewPanelProps | undefined;
  /** What Enter does, in the words of the field; empty where the row says so. */
  callToAction(row: TypeaheadResult<Type>, hasPressEnterWording: boolean): string;
  /** Opens what the row stands for. Fails when that didn't open. */
  launch(row: TypeaheadResult<Type>, context: LaunchContext): void | Promise<void>;
  /** Where the user is after the launch. */
  ending: RowEnding;
  /** Takes the row away for good. Absent for what others bring. */
  remove?(row: TypeaheadResult<Type>): Promise<unknown>;
  /** Asked first where more goes than the row. */
  removalQuestion?(): { title: string; description: string };
}

/** "list" is the omnibox itself: the user goes on there. */
export type RowEnding = 'opened' | 'chat' | 'results' | 'list';

export interface TypedText {
  /** Without blanks around it. */
  query: string;
  /** What the text narrows a search to. */
  filters: readonly SearchFilter[];
}

/** What a row shows. */
export interface DisplayResult {
  icon: ReactNode;
  title: ReactNode;
  /** Facts on a second line. */
  details?: readonly ReactNode[];
  /** Stands at the end of the row. */
  side?: ReactNode;
}

export interface PreviewContext {
  /** The text as typed. */
  text: string;
  /** How the last answer of each chat begins, by the cloud's id. */
  chats: ReadonlyMap<string, string>;
  /** The preview stands beside the whole list, in a card of its own. */
  isTooltip: boolean;
}
