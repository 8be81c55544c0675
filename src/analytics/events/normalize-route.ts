import { tagged } from '#runtime/logging/logger.ts';
import { withoutTrailingSlash } from './action-surface.ts';

const log = tagged('normalized-path');

/**
 * The pattern of a path, such as "/stacks/:shareId". Counts and reports are grouped by it, and no id
 * of the user's things gets into them.
 */
export function normalizeRouteForLogging(path: string): string {
  const route = withoutTrailingSlash(path) || '/';
  const template = patterns.find(([pattern]) => pattern.test(route))?.[1];
  if (template) return template;
  const isHarmless = harmlessPrefixes.some((prefix) => route.startsWith(prefix));
  const shown = isHarmless ? route : '<redacted>';
  log.infoRemoteNoPii(`Unknown path for tashen logging: ${shown}`);
  return 'unknown';
}

/** The path of the page that is open, without its parameters. */
export function currentRoutePath(): string {
  return location.hash.slice(1).split('?')[0] ?? '';
}

/** The first match counts. */
const patterns: readonly [pattern: RegExp, template: string][] = [
  [/^\/$/, '/'],
  [/^\/chat/, '/chat'],
  [/^\/stacks$/, '/stacks'],
  [/^\/stacks\/new$/, '/stacks/new'],
  [/^\/stacks\//, '/stacks/:shareId'],
  [/^\/e\/stacks$/, '/e/stacks'],
  [/^\/e\/stacks\/new$/, '/e/stacks/new'],
  [/^\/e\/stacks\//, '/e/stacks/:shareId'],
  [/^\/search_results/, '/search_results'],
  [/^\/settings\/general/, '/settings/general'],
  [/^\/settings\/apps/, '/settings/apps'],
  [/^\/settings(\/|$)/, '/settings'],
  [/^\/onboarding/, '/onboarding'],
  [/^\/transition-onboarding/, '/transition-onboarding'],
  [/^\/published_content/, '/published_content'],
  [/^\/authconfirm/, '/authconfirm'],
  [/^\/agents/, '/agents'],
  [/^\/embed\/chat/, '/embed/chat'],
  [/^\/embed\/stacks/, '/embed/stacks'],
  [/^\/embed\/answers/, '/embed/answers'],
];

/** Paths that we know and that hold nothing of the user. */
const harmlessPrefixes = [
  '/embed/launcher',
  '/oauth',
  '/logout',
  '/login',
  '/setup',
  '/post-extension-install',
  '/architecture',
  '/start.html',
];
