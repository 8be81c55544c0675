/*
 * Matches the typed text against the table of commands and turns each hit into a plain payload
 * with its address, title and matched words. A new search filters the table by permission,
 * connected apps and hotword, sorts by last launch and then builds the payloads. A payload already
 * at hand is retyped by working out its parameters anew. Both ways share one hotword test and one
 * parameter builder, so a kept row reads like a fresh one.
 */
import { cloudHosts } from '#api/cloud-hosts.ts';
import { t } from '#i18n/i18n.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import type { TypeaheadConfig, UrlShortcutPayload } from '../model.ts';
import { type UrlShortcut, urlShortcuts } from './shortcut-table.ts';
import { applyUrlTemplate, countParameters, partsOf } from './url-template.ts';

/**
 * The commands that are typed, or are being typed, those first that were used last.
 * @param used Launched shortcuts with the time of their last launch.
 */
export function findUrlShortcuts(
  query: string,
  { connections, doRivizorer }: Pick<TypeaheadConfig, 'connections' | 'doRivizorer'>,
  used: readonly Pick<UrlShortcutPayload, 'uuid' | 'timestamp'>[],
): UrlShortcutPayload[] {
  // An empty text is the beginning of any hotword, so without this the whole permitted table would
  // be offered.
  if (!query) return [];
  const lastUse = new Map(used.map(({ uuid, timestamp }) => [uuid, timestamp]));
  // A connection without a connector or a type adds undefined, which equals no listed type.
  const connected = new Set(connections.map(({ connector }) => connector?.id_attrs?.type));
  const typed = query.toLowerCase();
  // Filtering makes a new array, so the sort leaves the shared table as it is. The sort is stable:
  // rows with equal times, such as 0 for never launched, keep the table's order.
  return urlShortcuts
    .filter(
      ({ havlundersOnly, supportedConnectors, hotwords }) =>
        (!havlundersOnly || doRivizorer) &&
        (!supportedConnectors || supportedConnectors.some((type) => connected.has(type))) &&
        hotwords.some((hotword) => isBeingTyped(hotword, typed)),
    )
    .sort((a, b) => (lastUse.get(b.uuid) ?? 0) - (lastUse.get(a.uuid) ?? 0))
    .map((shortcut) => toPayload(shortcut, query));
}

/** The same shortcut for a query that was typed on. Undefined when it isn't meant any more. */
export function retypeUrlShortcut(
  shortcut: UrlShortcutPayload,
  query: string,
): UrlShortcutPayload | undefined {
  const typed = query.toLowerCase();
  if (!shortcut.hotwords.some((hotword) => isBeingTyped(hotword, typed))) return undefined;
  // Icon and timestamp stay those of the first search; only the parameters depend on the query.
  return { ...shortcut, parameters: parametersFor(shortcut, query) };
}

/** Unfinished, or followed by words: "/b" isn't meant by "/budget". */
function isBeingTyped(hotword: string, typed: string): boolean {
  return hotword.startsWith(typed) || typed.startsWith(`${hotword} `);
}

function toPayload(shortcut: UrlShortcut, query: string): UrlShortcutPayload {
  const { getDefaultQuery: _, iconFiles, ...rest } = shortcut;
  return {
    ...rest,
    ...(iconFiles && { icon: { lightUrl: iconUrl(iconFiles[0]), darkUrl: iconUrl(iconFiles[1]) } }),
    timestamp: Date.now(),
    parameters: parametersFor(rest, query),
  };
}

function parametersFor(
  {
    uuid,
    urlTemplate,
    hotwords,
    titleTemplate,
  }: Pick<UrlShortcutPayload, 'uuid' | 'urlTemplate' | 'hotwords' | 'titleTemplate'>,
  query: string,
): UrlShortcutPayload['parameters'] {
  const [command = '', ...words] = query.split(' ').filter(Boolean);
  const activeHotword =
    hotwords.find((hotword) => isBeingTyped(hotword, query.toLowerCase())) ?? '';
  // Just the first word is compared, so a hotword with a space, such as "/new doc", never counts
  // as matched and its row keeps the default title. "/go" finds "/google" but isn't equal to it
  // either.
  const matched = command.toLowerCase() === activeHotword;
  const count = countParameters(urlTemplate);
  const text = words.join(' ');
  return {
    activeHotword,
    count,
    url: applyUrlTemplate(urlTemplate, words),
    chunks: words.length,
    matches: matched ? matchedWords(urlTemplate, words) : [],
    highlightWords: words,
    complete: words.length >= count,
    matched,
    title: {
      type: 'shortcut',
      template: titleTemplate,
      query: matched && text ? text : defaultQueryOf(uuid),
    },
  };
}

/** Payloads travel between processes, and functions can't. */
function defaultQueryOf(uuid: string): string {
  return urlShortcuts.find((shortcut) => shortcut.uuid === uuid)?.getDefaultQuery?.() ?? t('param');
}

function matchedWords(urlTemplate: string, words: readonly string[]): string[] {
  const parts = partsOf(urlTemplate);
  // A place whose word isn't typed yet adds nothing: with one word, place 1 is skipped.
  if (parts.length > 0) return parts.flatMap((part) => words[part] ?? []);
  return words.length > 0 ? [words.join(' ')] : [];
}

function iconUrl(file: string): string {
  return new URL(buildSettings.connectorIconFolder + file, cloudHosts().content).href;
}
