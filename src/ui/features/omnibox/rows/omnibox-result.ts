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
  /** The list stays open after the launch. */
  keepTypeaheadOpen: boolean;
  copyResult?: () => void | Promise<void>;
  /** "yes_summarizable" when the assistant can sum it up. */
  summarizable?: string | undefined;
  /** The row belongs to the interface and is nothing that was found. */
  isUIElement: boolean;
  /** Stands at the end of the row. */
  accessory?: ReactNode;
}

/** Two rows may have one uuid when they are of different types. */
export function keyOfResult({ type, uuid }: Pick<OmniboxResult, 'type' | 'uuid'>): string {
  return `${type}:${uuid}`;
}
