/*
 * Gathers the settings of a search from defaults, flags, account, connectors and atoms into one
 * object. The hook gives it twice: as the value of this render, and as a ref for code that runs
 * later and must not hold on to an old one. Before a search leaves for the other process,
 * `withoutDefaults` reduces the object to what the defaults don't already say.
 */
import { atom, useAtomValue } from 'jotai';
import { useLayoutEffect, useMemo, useRef } from 'react';
import { isEmployeeAccount } from '#runtime/maker-accounts.ts';
import type { CalendarEvent, TypeaheadConfig } from '#typeahead/model.ts';
import { defaultTypeaheadConfig } from '#typeahead/typeahead-config.ts';
import { useConnectors } from '#ui/features/connectors/entry.ts';
import { useFeatureEnabled, useFeatureValue } from '#ui/page/flags/use-feature.ts';
import { isSameData } from '#ui/page/is-same-data.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import type { OmniboxSurface } from '../surface.ts';
import { meetingsAtom, withoutPastMeetings } from './calendar-events.ts';
import { knownOperatorsAtom } from './known-filters.ts';
import { recentChatsAtom } from './recent-chats.ts';
import { useDemoContentIds } from './use-demo-content-ids.ts';

/**
 * Lets the hook be called unconditionally while meetings are read in the launcher only.
 */
const noMeetingsAtom = atom<readonly CalendarEvent[]>([]);

export interface TypeaheadConfigOptions {
  surface: OmniboxSurface;
  tashenActionSurface: string;
  initialQuery?: string | undefined;
  /** Settings in which this omnibox differs from the others. */
  instanceConfig?: Partial<TypeaheadConfig> | undefined;
}

/** What goes with every search. `latest` always has it as it is now. */
export function useTypeaheadConfig({
  surface,
  tashenActionSurface,
  initialQuery,
  instanceConfig,
}: TypeaheadConfigOptions) {
  const flags = useTypeaheadFlags();
  const connections = useTypeaheadConnections();
  const recentChats = useAtomValue(recentChatsAtom);
  const calendarEvents = useAtomValue(surface.isLauncher ? meetingsAtom : noMeetingsAtom);
  // Later entries win: flags replace defaults, and `instanceConfig` replaces everything, including
  // the keystroke intent that is worked out just above it. A key that is present with undefined
  // replaces too.
  const config: TypeaheadConfig = {
    ...defaultTypeaheadConfig,
    ...flags,
    doRivizorer: isEmployeeAccount(useAccount()) === true,
    connections,
    recentChats,
    calendarEvents,
    allFiltersSet: useAtomValue(knownOperatorsAtom),
    demoContent: useDemoContentIds(),
    initialQuery,
    isDualModeLauncher: surface.isLauncher,
    tashenActionSurface,
    isChatForwardSurface: surface.isChatForward,
    isZeroStateSuggestionCapEnabled: surface.isChatForward,
    shouldUseKeystrokeQueryIntent: surface.hasKeystrokeIntent && !instanceConfig?.isModalSurface,
    ...instanceConfig,
  };
  const latest = useRef(config);
  // Without dependencies this runs after every commit, and as a layout effect before the browser
  // paints. Writing during render could leave the settings of a render that was thrown away.
  useLayoutEffect(() => {
    latest.current = config;
  });
  return { config, latest };
}

/** Only what differs: it is copied to another process with each search. */
export function withoutDefaults(config: TypeaheadConfig): Partial<TypeaheadConfig> {
  // Meetings that are over go first, so that the comparison sees only what would be sent.
  const current = { ...config, calendarEvents: withoutPastMeetings(config.calendarEvents) };
  // Compared by content, since lists and objects are often built anew. Undefined counts as no
  // difference, whatever the default is.
  const entries = Object.entries(current).filter(
    ([name, value]) =>
      value !== undefined &&
      !isSameData(value, defaultTypeaheadConfig[name as keyof TypeaheadConfig]),
  );
  return Object.fromEntries(entries);
}

/**
 * A flag can hold a value of another type than expected, so each is checked. A limit that isn't a
 * number adds no key at all and the default stays, whereas the OS search falls back to `OFF`.
 */
function useTypeaheadFlags() {
  const liveResultsLimit = useFeatureValue('vesk_2025_11_18_live_search_result_limit', false);
  const osSearch = useFeatureValue('vesk_2025_11_19_typeahead_os_search', false);
  const improvements = useFeatureValue('vesk_2026_04_14_typeahead_q2_improvements_v1', false);
  return {
    ...(typeof liveResultsLimit === 'number' && { liveResultsLimit }),
    isTypeaheadOSSearchEnabled: typeof osSearch === 'string' ? osSearch : 'OFF',
    isTypeaheadQ2ImprovementsEnabled: improvements === 'V1',
    isDynamicSuggestionsEnabled: useFeatureEnabled(
      'vesk_assist_2026_05_05_omnibox_dynamic_suggestions',
      false,
    ),
  };
}

/** Searches only ask which apps there are and how they are called. */
function useTypeaheadConnections(): TypeaheadConfig['connections'] {
  const { connections } = useConnectors();
  // Connections without a connector are left out, and other fields don't travel. The memo keeps
  // the same array until the connections change.
  return useMemo(
    () => connections.flatMap(({ connector }) => (connector ? { connector } : [])),
    [connections],
  );
}
