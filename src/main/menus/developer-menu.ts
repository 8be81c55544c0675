/*
 * Builds the entries for developers as plain data. Labels and check marks are worked out once,
 * while the list is being built, so the entries that switch the inspector or the recording call
 * `refresh` after they have changed something.
 */
import inspector from 'node:inspector';
import type { HostDiagnostics, MenuItem } from '#host/host.ts';
import { t } from '#i18n/i18n.ts';
import type { MenuActions } from './menu-actions.ts';
import { isTracing, startTracing, stopTracing } from './performance-trace.ts';

interface DeveloperMenuParameters {
  isMac: boolean;
  actions: MenuActions;
  tracePages: HostDiagnostics['tracePages'];
  /** Builds the menu anew that the entries stand in. */
  refresh(): void;
}

export function developerMenu({
  isMac,
  actions,
  tracePages,
  refresh,
}: DeveloperMenuParameters): MenuItem[] {
  return [
    { label: t('toggle_product_analytics_log'), click: actions.toggleAnalyticsLogs },
    {
      label: t('enable_node_inspector'),
      type: 'checkbox',
      checked: isInspectorOpen(),
      click() {
        if (isInspectorOpen()) inspector.close();
        // On any free port, for programs of this machine.
        else inspector.open(0, '127.0.0.1');
        // Without a new menu the check mark would still show the state from before the click.
        refresh();
      },
    },
    {
      label: isTracing() ? 'Tracing: Stop Recording' : 'Tracing: Start Recording',
      async click() {
        // Asks for the state again at the click and doesn't rely on the label.
        await (isTracing() ? stopTracing() : startTracing(tracePages));
        refresh();
      },
    },
    ...(isMac ? [{ label: t('logout'), click: actions.logOut }] : []),
  ];
}

function isInspectorOpen(): boolean {
  // Node gives no URL while no inspector is open.
  return inspector.url() !== undefined;
}
