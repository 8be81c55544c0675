/*
 * Launches a shortcut row in a fixed order: remember it, handle the new-stack command, then open
 * the address. `launchRow` leaves the override to this function, so that the use is noted first.
 */
import { getp } from '#mesh/services.ts';
import { isNativeDesktopExperience } from '#runtime/environment.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { TypeaheadResult } from '#typeahead/model.ts';
import { newStackShortcutId } from '#ui/features/results/entry.ts';
import { inBackground, type LaunchContext, openOutside } from './launch-context.ts';

const log = tagged('Omnibox');

/** Opens the address of a command such as "/g", and remembers the command. */
export async function launchShortcut(
  row: TypeaheadResult<'url-shortcut'>,
  context: LaunchContext,
): Promise<void> {
  const { result: shortcut, uuid } = row;
  const { parameters } = shortcut;
  inBackground(getp('typeahead-search').addURLShortcutToCache(shortcut));
  if (uuid === newStackShortcutId) {
    if (context.launchOverride) return context.launchOverride(row);
    context.setText('');
    return void context.navigate('/stacks/new');
  }
  if (!parameters.url) {
    log.warnRemoteNoPii('attempted to launch URLShortcut without a URL, ignoring');
    return;
  }
  // With an override the text stays in the field.
  if (!context.launchOverride) context.setText('');
  await openOutside(context, async () => {
    const actions = getp('platform-actions');
    // The local command is tried only in the native desktop application. When it reports false, or
    // isn't tried, the address is opened instead.
    const isLaunched =
      isNativeDesktopExperience() && (await actions.runLocalLaunchCommandForShortcut(uuid));
    if (!isLaunched) await actions.openURL(parameters.url);
  });
}
