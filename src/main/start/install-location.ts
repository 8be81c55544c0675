/*
 * Asks the user to move the application when it runs outside the Applications folder, then either
 * quits or has the host move it. Where the host offers no install location, nothing happens.
 */
import type { Host } from '#host/host.ts';
import { isDeveloperBuild } from '#runtime/application-build.ts';
import { isAutomationMode } from '#runtime/automation-mode.ts';

/** macOS: an application outside the folder of applications can't update itself. */
export async function askForInstallLocation({ app, dialogs }: Host): Promise<void> {
  const { installLocation, name } = app;
  if (!installLocation || installLocation.isInApplicationsFolder) return;
  if (isDeveloperBuild || isAutomationMode()) return;
  const { response } = await dialogs.messageBox({
    type: 'error',
    message: 'Move to Applications folder?',
    detail: `${name} must live in the Applications folder to be able to run correctly.`,
    buttons: ['Move to Applications folder', `Quit ${name}`],
    defaultId: 0,
    cancelId: 1,
  });
  // Button 1 is also the cancelId, so dismissing the dialog counts as quitting.
  if (response === 1) {
    app.quit();
    return;
  }
  await installLocation.moveToApplicationsFolder(async (existing) => {
    if (existing === 'existsAndRunning') {
      // Awaited, so that the user has read the message before the application quits.
      await dialogs.messageBox({
        type: 'error',
        message: `Another version of ${name} is currently running. Quit it, then launch this version of the app again.`,
        buttons: ['OK'],
      });
      app.quit();
    }
    return true;
  });
}
