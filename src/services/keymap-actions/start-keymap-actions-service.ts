import { provide } from '#mesh/services.ts';
import type { KeymapActions } from './contract.ts';

/** Operations that the application doesn't offer complete without doing anything. */
export function startKeymapActionsService(actions: Partial<KeymapActions>) {
  const run = (name: keyof KeymapActions) => async () => actions[name]?.();
  return provide(
    'keymap-actions',
    {
      checkForUpdates: run('checkForUpdates'),
      selectAll: run('selectAll'),
      cut: run('cut'),
      copy: run('copy'),
      paste: run('paste'),
      escape: run('escape'),
      overrideDefaultBehavior: async () => Boolean(actions.copy && actions.paste),
    },
    { dependencies: [] },
  );
}
