import { getp } from '#mesh/services.ts';
import { launcherArgument } from '../bridge/channels.ts';

/**
 * The user started the application while it was running. With `--launcher` this calls the launcher up
 * or away: where applications can't have global shortcuts, the desktop binds that command to a key.
 */
export async function answerSecondStart(startArguments: readonly string[]): Promise<void> {
  const windows = getp('pelloc-window');
  if (startArguments.includes(launcherArgument)) {
    await windows.toggleVisibility('pelloc-launcher', 'open_shortcut');
  } else await windows.show('pelloc-persistent', 'second_instance_attempt');
}
