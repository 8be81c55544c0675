import { getp } from '#mesh/services.ts';
import { noteStacksStep } from '#ui/features/stacks/entry.ts';

/** The user has filled a stack: they know now what it is for, and can be asked how they like it. */
export function noteAddedItems(): void {
  noteStacksStep('addedItem');
  getp('feedback')
    .publishEvent('vesk_stack_item_add', {}, true)
    .catch(() => {});
}
