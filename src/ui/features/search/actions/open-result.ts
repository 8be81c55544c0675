import { openDocument, openOutside } from '#ui/features/omnibox/entry.ts';
import type { ShownResult } from '#ui/features/results/entry.ts';
import { isLauncherWindow } from '#ui/shell/start/window-kind.ts';

/** Opens a found thing where it belongs; the launcher makes room for it. */
export function openResult(result: ShownResult): Promise<void> {
  return openOutside({ isLauncher: isLauncherWindow }, () => openDocument(result));
}
