/*
 * Starts Sentry for this page and wraps it in the app's own crash reporter interface. Private
 * parts are taken out at three points: breadcrumbs when they are recorded, error events just
 * before sending, and recordings in the transport, as `beforeSend` doesn't see those. Something
 * new that gets sent has to pass one of them.
 */
import {
  type Breadcrumb,
  type BreadcrumbHint,
  type BrowserOptions,
  captureException,
  captureMessage,
  type ErrorEvent,
  getClient,
  getDefaultIntegrations,
  init,
  makeFetchTransport,
  setTag,
  setUser,
  withScope,
} from '@sentry/browser';
import type { CrashCapture, CrashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { ErrorIgnorePatterns } from '#runtime/errors/ignore-patterns.ts';
import { loggable } from '#runtime/logging/loggable.ts';
import { withoutPlaces } from '#runtime/logging/without-places.ts';
import { cleanAddress, privateTransport } from './private-transport.ts';

/** The client that tells the makers of this page's failures. Large: loaded only where it has an address. */
export function startPageCrashClient(
  options: Pick<BrowserOptions, 'dsn' | 'release' | 'transport'>,
): CrashReporterClient {
  const { NETWORK, TESSEL, RESIZE_OBSERVER } = ErrorIgnorePatterns;
  // The options come first, so that the wrapped transport replaces the given one. The other way
  // round, recordings would keep their addresses.
  init({
    ...options,
    transport: privateTransport(options.transport ?? makeFetchTransport),
    defaultIntegrations: getDefaultIntegrations({}).filter(({ name }) => name !== 'ScopeToMain'),
    ignoreErrors: [...NETWORK, ...TESSEL, ...RESIZE_OBSERVER],
    beforeSend: (event) => (isFailedResource(event) ? null : withoutPrivateParts(event)),
    // Much of what is logged is meant to stay on this machine.
    beforeBreadcrumb: (crumb, hint) =>
      crumb.category === 'console' ? null : withoutTitles(crumb, hint),
  });
  const client: CrashCapture = {
    captureException: (error, details) => void captureException(error, { ...details }),
    // Without a level the key is left out, as an undefined one would overwrite a level in the
    // details.
    captureMessage: (message, level, details) =>
      void captureMessage(message, { ...details, ...(level && { level }) }),
    setUser: (user) => setUser(user ? { ...user } : null),
  };
  return {
    withScope: (run) =>
      withScope((scope) =>
        run({
          setTag: (name, value) => void scope.setTag(name, value),
          setContext: (name, context) => void scope.setContext(name, { ...context }),
          setExtra: (name, value) => void scope.setExtra(name, value),
        }),
      ),
    setTag,
    // Undefined as long as Sentry has no client, so callers have to allow for that.
    getClient: () => getClient() && client,
  };
}

/** What the user did last, without what they searched for, and without the titles on what they clicked. */
function withoutTitles(crumb: Breadcrumb, hint: BreadcrumbHint | undefined): Breadcrumb {
  const data = Object.entries(crumb.data ?? {}).map(([key, value]) => [
    key,
    typeof value === 'string' ? cleanAddress(value) : value,
  ]);
  const clean = { ...crumb, data: Object.fromEntries(data) };
  if (!crumb.category?.startsWith('ui.')) return clean;
  // The message is replaced, not cleaned: it can hold labels and titles. Without a target it
  // becomes empty.
  return { ...clean, message: placeInPage(hint?.event?.target) };
}

/**
 * Names at most five elements, the innermost last, by tag and classes only: a button of class 'a'
 * in `main` ends in 'main > button.a'.
 */
function placeInPage(target: unknown): string {
  const names: string[] = [];
  let element = target instanceof Element ? target : null;
  while (element && names.length < 5) {
    names.unshift([element.localName, ...element.classList].join('.'));
    element = element.parentElement;
  }
  return names.join(' > ');
}

/** A picture or script that didn't load is no failure of ours. */
function isFailedResource({ exception, message }: ErrorEvent): boolean {
  // Only the first exception counts, and both signs must be there: an error that merely quotes
  // this text is still sent.
  const [first] = exception?.values ?? [];
  const text = first?.value ?? message ?? '';
  return text.includes('[Event] type=error') && first?.mechanism?.type === 'onerror';
}

const partsWithTexts = [
  'message',
  'exception',
  'breadcrumbs',
  'request',
  'extra',
  'contexts',
  'tags',
] as const;

function withoutPrivateParts(event: ErrorEvent): ErrorEvent {
  for (const { stacktrace } of event.exception?.values ?? []) {
    // The place in our own code stays.
    for (const frame of stacktrace?.frames ?? []) {
      // Must come before the loop below, which would treat a full address like any other. Of an
      // origin followed by '/src/a.ts', '/src/a.ts' stays.
      if (frame.filename) frame.filename = frame.filename.replace(/^https?:\/\/[^/]+/, '');
    }
  }
  const clean = { ...event };
  // Each part goes through text and back, so nested values are reached too. A missing part is
  // skipped, since undefined has no JSON to parse.
  for (const part of partsWithTexts) {
    if (event[part] === undefined) continue;
    Object.assign(clean, {
      [part]: JSON.parse(withoutPlaces(JSON.stringify(loggable(event[part])))),
    });
  }
  return clean;
}
