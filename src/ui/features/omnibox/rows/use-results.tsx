/*
 * Turns the raw rows of a search into the rows that the omnibox shows and acts on. Demo rows are
 * merged in first, the launcher then adds its commands, and rows whose kind isn't displayed drop
 * out before the rest get their actions. What a row can do shows in which optional members it has:
 * launchResult and copyResult are left out where they don't apply.
 */
import { type ReactNode, useCallback } from 'react';
import { t } from '#i18n/i18n.ts';
import { mergeDemoSuggestions } from '#typeahead/demo-suggestions.ts';
import type { TypeaheadResult } from '#typeahead/model.ts';
import { copyText } from '#ui/page/copy-text.ts';
import { kindOf } from '../kinds/row-kinds.ts';
import { chatSourceOf, linkOf } from '../launch/chat-sources.ts';
import { withCommands } from '../launch/commands.ts';
import { IntentKeys } from '../list/intent-keys.tsx';
import { JoinButton } from '../list/join-button.tsx';
import type { Typeahead } from '../search/use-typeahead.ts';
import type { OmniboxSurface } from '../surface.ts';
import type { LaunchTrigger, OmniboxResult } from './omnibox-result.ts';

export interface ResultsOptions {
  typeahead: Typeahead;
  surface: OmniboxSurface;
  demoRows: readonly TypeaheadResult[];
  launch: (row: TypeaheadResult, trigger: LaunchTrigger) => Promise<void>;
}

/** Makes of the rows of a search what the omnibox shows for it. */
export function useResults({
  typeahead: { config, mode, analytics },
  surface: { isLauncher, hasKeystrokeIntent },
  demoRows,
  launch,
}: ResultsOptions) {
  // Keeps its identity until one of the listed values changes, so callers can use it as a
  // dependency.
  return useCallback(
    (rows: readonly TypeaheadResult[], text: string): OmniboxResult[] => {
      // Reads config.current on every call, so the callback sees the present settings without
      // being made anew.
      const merged = mergeDemoSuggestions(text, demoRows, rows, mode, config.current);
      // Commands join before the filter below and so must pass the same display check.
      const all = isLauncher ? withCommands(merged, text) : merged;
      return all
        .filter((row) => kindOf(row).display)
        .map((row) => {
          const copied = copiedTextOf(row);
          // A skeleton only holds a place: it counts as part of the interface and gets no
          // launchResult.
          const isWaiting = row.type === 'skeleton';
          return {
            type: row.type,
            uuid: row.uuid,
            scoredResult: row,
            keepTypeaheadOpen: kindOf(row).ending === 'list',
            isUIElement: isWaiting,
            ...(!isWaiting && { launchResult: (trigger: LaunchTrigger) => launch(row, trigger) }),
            ...(copied && {
              async copyResult() {
                const notice = t(linkOf(row) ? 'link_copied2' : 'copied_to_clipboard');
                // Logged only once copyText has reported success.
                if (await copyText(copied, notice)) analytics.qepLogResultCopy(row);
              },
            }),
            summarizable: summarizableOf(row),
            accessory: accessoryOf(row, hasKeystrokeIntent),
          };
        });
    },
    [config, mode, isLauncher, hasKeystrokeIntent, demoRows, launch, analytics],
  );
}

/**
 * The join button comes first and doesn't depend on hasKeystrokeIntent; the key hints do.
 */
function accessoryOf(row: TypeaheadResult, hasKeystrokeIntent: boolean): ReactNode {
  if (row.type === 'calendar-event' && row.result.meetingUrl) return <JoinButton />;
  if (!hasKeystrokeIntent) return undefined;
  if (row.type === 'suggested-query') return <IntentKeys action="commitSearchIntent" />;
  return row.type === 'ask-user-query' ? <IntentKeys action="commitChatIntent" /> : undefined;
}

function copiedTextOf(row: TypeaheadResult): string | undefined {
  if (row.type === 'math-calculation') return row.result.answer;
  // A meeting with both addresses copies the one for joining; the calendar address is used when
  // there is no meeting address.
  if (row.type === 'calendar-event') return row.result.meetingUrl || row.result.calendarUrl;
  // Without a link this is undefined, and the row then gets no copyResult.
  return linkOf(row)?.url;
}

/**
 * Needs both the field on the result and a chat source for the row; a result marked
 * "yes_summarizable" that has no chat source still gives undefined.
 */
function summarizableOf(row: TypeaheadResult): string | undefined {
  if (!('summarizable' in row.result) || !chatSourceOf(row)) return undefined;
  return row.result.summarizable?.['.tag'];
}
