/*
 * Keeps the settings of assist actions and tells subscribers of each change. A change waits its
 * turn in a queue, reads the current record, lays its part over it, stores the result and then
 * publishes it whole. Settings per tab go the same way but stay in memory, so they are gone after
 * a restart.
 */
import { type Observable, Subject } from 'rxjs';
import { isRecord } from '#mesh/is-record.ts';
import type { KvNamespace } from '#runtime/storage/kv-namespace.ts';
import { SerialQueue } from '#runtime/storage/serial-queue.ts';
import type { AssistActionSettings, ComposeService } from './contract.ts';

const storageKey = 'actionSettings';
/** Version of the stored record. Those of another one aren't read. */
const version = 1;

type SettingsMethods = Pick<
  ComposeService,
  | 'getAllAssistActionSettings'
  | 'saveAssistActionSetting'
  | 'saveAssistActionBarSetting'
  | 'saveAssistActionsPerTabSettings'
  | 'assistActionSettingsObservable'
>;

export function createAssistActionSettingsStore(namespace: KvNamespace): SettingsMethods {
  // Replaced, not altered in place, so records handed out earlier keep their values.
  let perTabSettings: Record<string, unknown> = {};
  const changes = new Subject<AssistActionSettings>();
  /** Two changes at once would both start from the same record, and one would be lost. */
  const oneAtATime = new SerialQueue();

  const read = async (): Promise<AssistActionSettings> => {
    const stored = await namespace.get(storageKey);
    // A missing record or one of another version reads as empty, and the next change overwrites
    // it.
    const { settings, actionBarSettings } =
      isRecord(stored) && stored.version === version ? stored : {};
    return {
      actionSettings: isRecord(settings) ? settings : {},
      actionBarSettings: isRecord(actionBarSettings) ? actionBarSettings : {},
      perTabSettings,
    };
  };

  const change = (apply: (before: AssistActionSettings) => Partial<AssistActionSettings>) =>
    oneAtATime.add(async () => {
      // Read inside the queue, so it includes what the change before has written.
      const before = await read();
      // Whole parts are replaced: a change that returns only `actionBarSettings` leaves the other
      // two as they were.
      const after = { ...before, ...apply(before) };
      const { actionSettings: settings, actionBarSettings } = after;
      await namespace.set(storageKey, { settings, actionBarSettings, version });
      // Comes after storing: if that fails, neither the tabs nor the subscribers see the change.
      perTabSettings = after.perTabSettings;
      changes.next(after);
    });

  return {
    getAllAssistActionSettings: read,
    // Replaces the action's setting as a whole, whereas the action bar's below is merged field by
    // field.
    saveAssistActionSetting: (actionId, setting) =>
      change(({ actionSettings }) => ({
        actionSettings: { ...actionSettings, [actionId]: setting },
      })),
    saveAssistActionBarSetting: (setting) =>
      change(({ actionBarSettings }) => ({
        actionBarSettings: { ...actionBarSettings, ...setting },
      })),
    saveAssistActionsPerTabSettings: (tabKey, setting) =>
      change(({ perTabSettings }) => ({
        perTabSettings: { ...perTabSettings, [tabKey]: setting },
      })),
    // Subscribers get later changes only; the present state comes from
    // `getAllAssistActionSettings`.
    assistActionSettingsObservable: (): Observable<AssistActionSettings> => changes,
  };
}
