import type { StackItem } from '#api/records/stack.ts';
import { currentHlcMicros, type StackEditing } from './stack-editing.ts';

/** Shows the items of a stack as they will be, and takes that back when the cloud refuses. */
export async function showItems(
  editing: StackEditing,
  namespaceId: string | undefined,
  change: (items: readonly StackItem[]) => readonly StackItem[],
  send: () => Promise<unknown>,
): Promise<void> {
  const { store } = editing;
  const stack = namespaceId && (await store.getStack(namespaceId));
  if (!namespaceId || !stack) {
    await send();
    return;
  }
  const changed = { ...stack, max_hlc_micros: currentHlcMicros() };
  await editing.show(stack, changed, async () => {
    const shown = await store.changeItems(namespaceId, change);
    try {
      await send();
    } catch (error) {
      if (shown) await store.revertStackItems(namespaceId, shown);
      throw error;
    }
  });
}
