import type { ReactNode } from 'react';
import type { ResultType, TypeaheadResult } from '#typeahead/model.ts';

/** How a row was chosen. */
export type LaunchTrigger = 'enter' | 'click';

/** A row with what can be done with it. */
export interface OmniboxResult {
  type: ResultType;
  uuid: string;
  scoredResult: TypeaheadResult;
  /** Absent for rows that only show something. Fails when nothing was opened. */
  launchResult?: (trigger: LaunchTrigger) => void | Promise<void>;
  /** The list stays open afterwards. */
  keepTypeaheadOpen: boolean;
  copyResult?: () => void | Promise<void>;
  /** "yes_summarizable" when the assistant can sum it up. */
  summarizable?: string | undefined;
  /** Belongs to the interface: nothing was found. */
  isUIElement: boolean;
  /** At the end of the row. */
  accessory?: ReactNode;
}

/** Two rows may have one uuid when they are of different types. */
export function keyOfResult({ type, uuid }: Pick<OmniboxResult, 'type' | 'uuid'>): string {
  return `${type}:${uuid}`;
}
