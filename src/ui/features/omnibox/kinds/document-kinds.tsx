/*
 * Describes the rows for documents, local files, programs and calendar events: what each shows,
 * its preview and how it opens. Documents and files share `openFound`, which looks for a stack
 * first. Programs and the application's own commands come as one row type, and `commandOf` tells
 * them apart by uuid in each method. Calendar events are turned into results first, so that their
 * icon and title come from the same display as those of documents. Work that leaves the
 * application goes to `openOutside` as a function, because the launcher must hide before it runs
 * and return if it fails.
 */
import { t } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import type { TypeaheadResult } from '#typeahead/model.ts';
import { Settings } from '#ui/design/icons/glyphs.ts';
import {
  calendarEventPreview,
  eventToResult,
  formatCalendarSubtitle,
  getResultTypeLabel,
  itemPreview,
  SearchResultIcon,
  stackIdOfResult,
} from '#ui/features/results/entry.ts';
import { commandOf } from '../launch/commands.ts';
import { type LaunchContext, openOutside } from '../launch/launch-context.ts';
import { openDocument } from '../launch/open-document.ts';
import { openStack } from '../launch/open-stack.ts';
import { glyph, highlighted } from './display-parts.tsx';
import { displayOfDocument } from './document-display.tsx';
import { centeredPreview } from './preview-parts.tsx';
import type { RowKind } from './row-kind.ts';

type FoundDocumentType = 'search-result' | 'recommendation' | 'native-recommendation';

/** What an app has, or what the user has seen of it. */
export const foundDocument: RowKind<FoundDocumentType> = {
  display: ({ result }, { query }) => displayOfDocument(result, query),
  preview: ({ result }, { isTooltip }) => itemPreview(result, isTooltip),
  callToAction: ({ result }) =>
    t('search_inline_cta_search_result', { appName: getResultTypeLabel(result) }),
  launch: openFound,
  ending: 'opened',
};

export const desktopFile: RowKind<'desktop-file'> = {
  display: ({ result }, { query }) => displayOfDocument(result, query),
  preview: ({ result }, { isTooltip }) => itemPreview(result, isTooltip),
  callToAction: () => t('search_inline_cta_local_file'),
  launch: openFound,
  ending: 'opened',
};

function openFound(
  { result }: TypeaheadResult<FoundDocumentType | 'desktop-file'>,
  context: LaunchContext,
): void | Promise<void> {
  // A stack has a page in this application, so it is reached by navigation and the launcher isn't
  // hidden here. Anything else goes through `openDocument`, whose failure makes `openOutside` show
  // the launcher again.
  const stackId = stackIdOfResult(result);
  if (stackId) return openStack(stackId, context);
  return openOutside(context, () => openDocument(result));
}

/** A program of this machine, or something that the application itself can do. */
export const desktopApplication: RowKind<'desktop-application'> = {
  display: (row, { query }) => ({
    icon: commandOf(row) ? (
      glyph(Settings)
    ) : (
      <SearchResultIcon result={row.result} size="small" isBadgeHidden hidePopover />
    ),
    title: highlighted(row.result.title, query),
  }),
  preview(row) {
    if (commandOf(row)) return undefined;
    return centeredPreview(
      <SearchResultIcon result={row.result} size="3xlarge" isBadgeHidden hidePopover />,
      row.result.title,
    );
  },
  callToAction: () => t('search_inline_cta_desktop_app'),
  launch(row, context) {
    const command = commandOf(row);
    // A path wins over `run`. "Settings" has a path and navigates; "quit" has only `run`, which is
    // called without `openOutside`. A uuid that belongs to no command leaves `command` undefined,
    // and the row is opened as a program.
    if (command?.path)
      return void context.navigate(command.path, { state: { foregroundReason: 'focus' } });
    return command?.run ? command.run() : openOutside(context, () => openDocument(row.result));
  },
  ending: 'opened',
};

export const calendarEvent: RowKind<'calendar-event'> = {
  display(row, { query }) {
    const event = eventToResult(row.result);
    const { icon, title } = displayOfDocument(event, query);
    return { icon, title, details: [formatCalendarSubtitle(event)] };
  },
  preview: ({ result }, { isTooltip }) => calendarEventPreview(eventToResult(result), isTooltip),
  callToAction: () => '',
  launch({ result: { meetingUrl, calendarUrl = '' } }, context) {
    // The meeting comes before the calendar page. `||` also passes over an empty meeting address,
    // which `??` would keep.
    return openOutside(context, () => getp('result-actions').openURL(meetingUrl || calendarUrl));
  },
  ending: 'opened',
};
