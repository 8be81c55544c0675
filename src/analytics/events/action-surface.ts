/*
 * Names the part of the product that a path belongs to. An override set by a feature comes first,
 * then the launcher, where the path only tells search results from the rest. Elsewhere exact paths
 * are tried before the pattern for stacks and the list of prefixes.
 */
import { getIsLauncher } from '#runtime/environment.ts';
import { actionSurfaceOverride } from './action-surface-override.ts';

/** The part of the product that the user is on, as analytics knows it. */
export type ActionSurface =
  | 'start_page'
  | 'stacks_page'
  | 'serp'
  | 'conversation_page'
  | 'embedded'
  | 'side_panel'
  | 'embed_launcher'
  | 'initial_sync'
  | 'setup'
  | 'settings_page'
  | 'new_stack_page'
  | 'stack_details_page'
  | 'agents_page'
  | 'launcher'
  | 'launcher_serp';

/** Undefined where nobody is signed in, and on pages without a name of their own. */
export function actionSurface(path: string): ActionSurface | undefined {
  const override = actionSurfaceOverride.getOverride();
  if (override) return override;
  const route = withoutTrailingSlash(path);
  if (getIsLauncher()) return route.startsWith('/search_results') ? 'launcher_serp' : 'launcher';
  const exact = exactPaths.get(route);
  if (exact) return exact;
  // `/stacks/` itself never gets here, as it has lost its slash and matched exactly.
  // `/embed/stacks/a/new` is a new stack, `/stacks/a` a stack's details.
  if (/^(\/embed)?\/stacks\//.test(route)) {
    return route.endsWith('/new') ? 'new_stack_page' : 'stack_details_page';
  }
  return prefixes.find(([prefix]) => route.startsWith(prefix))?.[1];
}

/**
 * Takes off a single slash and leaves `/` alone.
 */
export function withoutTrailingSlash(path: string): string {
  return path.length > 1 && path.endsWith('/') ? path.slice(0, -1) : path;
}

const exactPaths: ReadonlyMap<string, ActionSurface> = new Map([
  ['', 'start_page'],
  ['/', 'start_page'],
  ['/stacks', 'stacks_page'],
  ['/embed/stacks', 'stacks_page'],
  ['/embed/answers', 'serp'],
  ['/search_results', 'serp'],
  ['/chat', 'conversation_page'],
  ['/embed/chat', 'conversation_page'],
  ['/embed/open', 'embedded'],
  ['/embed/pre_warm', 'embedded'],
  ['/sidePanel', 'side_panel'],
  ['/embed/launcher', 'embed_launcher'],
]);

/**
 * The first match wins. Plain text is compared, so `/setup` also covers `/setup/team` and
 * `/setups`.
 */
const prefixes: readonly [prefix: string, surface: ActionSurface][] = [
  ['/initial-sync', 'initial_sync'],
  ['/setup', 'setup'],
  ['/onboarding', 'setup'],
  ['/settings', 'settings_page'],
  ['/agents', 'agents_page'],
];
