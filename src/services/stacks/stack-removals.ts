/*
 * Removes a stack from the local copy first and asks the cloud afterwards, so listeners see it go
 * without waiting for the answer. The methods that call the cloud differ only in the request they
 * hand to `#remove`, which restores the copy if that request fails. A stack with waiting unsent
 * edits takes a shorter path in `deleteStack`.
 */
import { tagged } from '#runtime/logging/logger.ts';
import type { StackEditing } from './stack-editing.ts';
import type { UnsentEdits } from './unsent-edits.ts';

const log = tagged('stacks-service');

/** Takes stacks away from the user: deleted ones, and others that they leave. */
export class StackRemovals {
  readonly #editing: StackEditing;
  readonly #unsent: UnsentEdits;

  constructor(editing: StackEditing, unsent: UnsentEdits) {
    this.#editing = editing;
    this.#unsent = unsent;
  }

  async deleteStack(namespaceId: string): Promise<void> {
    // Here no delete request goes out: the local copy and what is unsent are dropped, and nothing
    // is put back.
    if (this.#unsent.isWaiting(namespaceId)) {
      await this.#editing.store.removeStack(namespaceId);
      await this.#unsent.dropStack(namespaceId);
      return;
    }
    await this.#remove(namespaceId, () =>
      this.#editing.api.callApiV2('stacksDeleteStacks', { namespace_ids: [namespaceId] }),
    );
  }

  removeStackMember(namespaceId: string, email: string): Promise<void> {
    return this.#remove(namespaceId, () =>
      this.#editing.api.callApiV2('stacksRemoveStackSharingMembers', {
        namespace_id: namespaceId,
        members: [{ '.tag': 'email', email }],
      }),
    );
  }

  removeVisitorAccess(namespaceId: string, shareId: string): Promise<void> {
    return this.#remove(namespaceId, async () => {
      try {
        await this.#editing.api.callApiV2('stacksRemoveVisitorAccess', { sharing_id: shareId });
      } catch (error) {
        log.errorRemoteNoPii('removeVisitorAccess failed after eviction', error);
        // Without this rethrow `#remove` would take the refusal for success and leave the stack
        // out.
        throw error;
      }
    });
  }

  /** Takes a stack out of the local copy, and puts it back when the cloud refuses. */
  #remove(namespaceId: string, send: () => Promise<unknown>): Promise<void> {
    const { store } = this.#editing;
    return this.#editing.edit(namespaceId, async () => {
      // Both must be read before `removeStack`, which deletes them.
      const [stack, items] = await Promise.all([
        store.getStack(namespaceId),
        store.getStackItems(namespaceId),
      ]);
      await store.removeStack(namespaceId);
      try {
        await send();
      } catch (error) {
        // The stack returns at the end of the list: from A, B, C, a refused removal of B leaves A,
        // C, B.
        if (stack) await store.setStack(stack);
        // Items that were never loaded stay undefined, which is not the same as an empty list.
        if (items) await store.setStackItems(namespaceId, items);
        throw error;
      }
    });
  }
}
