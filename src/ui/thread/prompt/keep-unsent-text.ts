import { getDefaultStore } from 'jotai';
import { getp } from '#mesh/services.ts';
import { coalesceRuns } from '#runtime/coalesce-runs.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { putBack, unsentTextAtom } from './unsent-text.ts';

const log = tagged('unsent-text');

export interface KeptField {
  /**
   * Keeps a text that has left the field until its end is known: when the application ends meanwhile, the next
   * run has it again.
   */
  whileSending<Result>(text: string, send: () => Promise<Result>): Promise<Result>;
}

const fields = new Map<string, KeptField>();

/**
 * Has what is written in a field on the disk as well, from now until the window closes. What an earlier run of
 * the application has left there stands in the field again.
 *
 * @param fieldId the `conversationId` of a `PromptField`. It has to be the same after a restart.
 * @param hasArrived asked of a text that was on its way when an earlier run ended. Without it, such texts come back.
 */
export function keepUnsentText(
  fieldId: string,
  hasArrived: (text: string) => Promise<boolean> = async () => false,
): KeptField {
  const known = fields.get(fieldId);
  if (known) return known;
  const store = getDefaultStore();
  const textAtom = unsentTextAtom(fieldId);
  const onTheWay = new Set<{ text: string }>();
  const returnText = (text: string) => putBack(text, (change) => store.set(textAtom, change));

  const whileSending: KeptField['whileSending'] = async (text, send) => {
    const sent = { text };
    onTheWay.add(sent);
    try {
      return await send();
    } finally {
      onTheWay.delete(sent);
      void save();
    }
  };
  const restore = async () => {
    const { written, sent } = await getp('unsent-texts').readText(fieldId);
    if (written) returnText(written);
    if (!sent) return;
    void whileSending(sent, async () => {
      if (!(await hasArrived(sent).catch(() => false))) returnText(sent);
    });
  };
  const restoring = restore();
  const save = coalesceRuns(async () => {
    try {
      // Before that, it would take the place of what is there.
      await restoring;
      const sent = Array.from(onTheWay, ({ text }) => text).join('\n');
      await getp('unsent-texts').keepText(fieldId, { written: store.get(textAtom), sent });
    } catch (error) {
      log.errorRemoteNoPii('What is written is lost with the window', error);
    }
  });
  store.sub(textAtom, () => void save());
  void save();
  const field = { whileSending };
  fields.set(fieldId, field);
  return field;
}
