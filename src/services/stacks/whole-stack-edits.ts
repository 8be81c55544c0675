/*
 * Changes a stack as a whole: its data, its pin and its subscription. Data updates that may show
 * at once are first put into `UnsentEdits` and delivered from there; the others go straight to the
 * API. `send` takes one kept edit and tells by its fields whether to delete, create, pin or edit.
 * Stacks that still wait to be made are left to `NewStacks`. Answers to creations and data updates
 * leave their time in a map by namespace id, from which later edits of the same stack take it.
 */
import type { Hlc, Stack, StackDataUpdate } from '#api/records/stack.ts';
import { isRefusal } from '#api/send-queue.ts';
import type { EarlierTry } from '#api/unsent-changes.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { requireValue } from '#runtime/present-values.ts';
import { isStackPinned } from '#stack-model/stack.ts';
import {
  isShownAtOnce,
  withStackData,
  withStackDataUpdates,
} from '#stack-model/stack-data-updates.ts';
import { isTemporaryId } from '#stack-model/temporary-ids.ts';
import type { NewStack, StacksService, StackTarget } from './contract.ts';
import { defaultData, isPartOfCreation, NewStacks, newStackOf, pinDataOf } from './new-stacks.ts';
import { sendKeptEdit } from './send-kept-edit.ts';
import { currentHlcMicros, type StackEditing } from './stack-editing.ts';
import type { EditAnswer, KeptEdit, UnsentEdits } from './unsent-edits.ts';

const log = tagged('stacks-service');

/** A change of a stack itself, which shows at once and is taken back when the cloud refuses. */
export class WholeStackEdits {
  readonly #editing: StackEditing;
  readonly #unsent: UnsentEdits;
  /** Time of the last change of each stack: the next one has to come after it. */
  readonly #lastHlc = new Map<string, Hlc>();
  readonly #newStacks: NewStacks;

  constructor(editing: StackEditing, unsent: UnsentEdits) {
    this.#editing = editing;
    this.#unsent = unsent;
    this.#newStacks = new NewStacks(editing, unsent);
  }

  /** Brings a kept edit to the cloud. */
  async send(edit: KeptEdit, earlier?: EarlierTry): Promise<EditAnswer> {
    const { creation, namespaceId: ownId = '' } = edit;
    // Has to come before the plain creation: a dropped stack keeps its `creation` and only gains
    // `isGone`, so the next branch would make it again.
    if (creation && edit.isGone) {
      await this.#deleteMade(ownId, creation, earlier);
      return {};
    }
    if (creation) {
      const { stack, namespaceId, hlc } = await this.#editing.createFor(ownId, creation, earlier);
      // Stored under the id that the creation answered, not under `ownId`, because later edits
      // look the time up by that one.
      if (hlc) this.#lastHlc.set(namespaceId, hlc);
      const { isPinned } = creation;
      // The user may have taken the pin away while an earlier try was under way.
      if (isPinned !== undefined && isPinned !== isStackPinned(stack)) {
        await this.#pinMade(namespaceId, { isPinned, hlc });
      }
      return { stack, ...(hlc && { hlc }) };
    }
    // This is the pin that `#pinMade` kept for later, not the one inside `creation`. It already
    // names the stack by the id that the creation answered.
    if (edit.isPinned !== undefined) {
      await this.#pinStack(ownId, { isPinned: edit.isPinned });
      return {};
    }
    // The edit may still name the stack by our id, so the id it was created under goes first. The
    // fallback is the edit's own field and not `ownId`, which would turn a missing id into an
    // empty string.
    const namespaceId = this.#editing.createdBy(ownId) ?? edit.namespaceId;
    const hlc = this.#lastHlc.get(namespaceId ?? '');
    // Links that have no id of the cloud's by now have been refused or taken out again.
    const items = edit.items?.filter(({ api_file_id }) => !isTemporaryId(api_file_id));
    // With one temporary and one real item, only the real one is sent; with temporary ones alone,
    // the edit ends here as done. An edit without `items` gives undefined and goes on.
    if (items?.length === 0) return {};
    const sent = { ...edit, namespaceId, ...(items && { items }) };
    return sendKeptEdit(this.#editing.api, sent, hlc, earlier);
  }

  /** For a stack that had waited for the cloud. When that is away again, the pin follows later. */
  async #pinMade(namespaceId: string, pin: { isPinned: boolean; hlc: Hlc | undefined }) {
    try {
      await this.#pinStack(namespaceId, pin);
    } catch (error) {
      log.warnRemoteNoPii('A new stack could not be pinned', error);
      // A refusal would only be repeated, so nothing is kept. Since the error isn't thrown on, the
      // creation still counts as sent.
      if (isRefusal(error)) return;
      const { isPinned } = pin;
      const id = await this.#unsent.add({ namespaceId, useV2: false, isPinned });
      // Nobody waits for it: the log tells of a refusal.
      this.#unsent.deliver(id).catch((refusal: unknown) => {
        log.warnRemoteNoPii('A new stack could not be pinned later', refusal);
      });
    }
  }

  /** A new stack that the user has deleted may have reached the cloud before. */
  async #deleteMade(
    id: string,
    creation: NewStack,
    earlier: EarlierTry | undefined,
  ): Promise<void> {
    // A temporary id means nothing to the cloud, so the stack is searched for by its creation, and
    // only if there was an earlier try. Without one, nothing can have been made and no request is
    // needed.
    const made = isTemporaryId(id)
      ? earlier && (await this.#editing.findSince(creation, earlier))?.namespace_id
      : id;
    if (!made) return;
    await this.#editing.store.removeStack(made);
    await this.#editing.api.callApiV2('stacksDeleteStacks', { namespace_ids: [made] });
  }

  createStack(newStack: NewStack, temporaryId?: string): Promise<Stack> {
    return this.#newStacks.create(newStack, temporaryId);
  }

  /** Stacks that wait for the cloud since an earlier run or sign-in. */
  showWaiting(): Promise<void> {
    return this.#newStacks.showWaiting();
  }

  updateStackData(
    target: StackTarget,
    updates: StackDataUpdate[],
    creationTypeTag?: string,
  ): Promise<{ stack: Stack; hlc?: Hlc }> {
    if (target.type === 'requestId' && this.#newStacks.isWaiting(target.id, updates)) {
      return this.#newStacks.write(target.id, updates, creationTypeTag);
    }
    const data = defaultData();
    const shownData = withStackDataUpdates(data, updates.filter(isShownWhileCreated));
    const stack = newStackOf(shownData, creationTypeTag);
    const shown = { stack: { stack_data: shownData }, stackItemsForStack: [] };
    // Only an id of a stack can name a kept edit. For a request id that has led to no stack yet
    // this is false, and the updates aren't kept.
    const knownId = this.#editing.createdBy(target.id) ?? (target.type === 'nsId' && target.id);
    const keeping = knownId
      ? this.#keep({ namespaceId: knownId, useV2: false, updates })
      : undefined;
    return this.#editing.editTarget(target, { shown, stack }, async (namespaceId, created) => {
      if (created?.hlc) this.#lastHlc.set(namespaceId, created.hlc);
      // The creation has already brought some updates with it. Of two updates, one being part of
      // the creation, only the other is sent; when none is left, the created stack is the answer.
      const rest = created ? updates.filter((update) => !isPartOfCreation(update)) : updates;
      if (created && rest.length === 0) {
        return { stack: created.stack, ...(created.hlc && { hlc: created.hlc }) };
      }
      return this.#applyStackDataUpdates(namespaceId, rest, keeping);
    });
  }

  async updateSharedStack({
    stackId: shareId,
    updates,
  }: {
    stackId: string;
    updates: StackDataUpdate[];
  }): Promise<{ stack?: Stack }> {
    const keeping = this.#keep({ shareId, useV2: true, updates });
    const argument = { stack_id: shareId, stack_data_updates: updates };
    const send = async () =>
      keeping
        ? await this.#unsent.deliver(await keeping)
        : await this.#editing.api.callApiV2('stacksUpdateStack', argument);
    return this.#editing.editShared(shareId, async (id) => {
      // Without a namespace id there is no stored stack to change on screen, so the updates are
      // just sent.
      if (!id) return (await send()) ?? {};
      const previous = await this.#editing.requireStack(id);
      const next = { ...withStackData(previous, updates), max_hlc_micros: currentHlcMicros() };
      const answer = await this.#editing.show(previous, next, send);
      return { stack: answer?.stack ?? next };
    });
  }

  async togglePinStack(
    target: StackTarget,
    creationTypeTag?: string,
  ): Promise<{ hlc: Hlc; nsId: string }> {
    // Once the creation has given the stack an id, it takes the normal way below, even while its
    // creation is still among the unsent edits.
    if (this.#unsent.isWaiting(target.id) && !this.#editing.createdBy(target.id)) {
      await this.#newStacks.togglePin(target.id);
      return { hlc: { unix_micros: currentHlcMicros() }, nsId: target.id };
    }
    const data = defaultData();
    const shown = {
      stack: { stack_data: data, user_data: { is_pinned: true } },
      stackItemsForStack: [],
    };
    const stack = { ...data, ...(creationTypeTag && { creationTypeTag }) };
    return this.#editing.editTarget(target, { shown, stack }, async (nsId, created) => {
      // A stack made just now is pinned outright, with the time of its creation. For one that was
      // there before, nothing is passed and the pin changes to its opposite.
      const hlc = await this.#pinStack(nsId, created && { isPinned: true, hlc: created.hlc });
      return { hlc, nsId };
    });
  }

  setStackSubscription(namespaceId: string, shareId: string, isSubscribed: boolean): Promise<void> {
    const { api } = this.#editing;
    return this.#editing.edit(namespaceId, async () => {
      const stack = await this.#editing.requireStack(namespaceId);
      const next = { ...stack, user_data: { ...stack.user_data, is_subscribed: isSubscribed } };
      const argument = { sharing_id: shareId, is_subscribed: isSubscribed };
      try {
        await this.#editing.show(stack, next, () =>
          api.callApiV2('stacksUpdateSubscription', argument),
        );
      } catch (error) {
        log.errorRemoteNoPii(`Failed to update subscription for ${shareId}`, error);
        throw error;
      }
    });
  }

  promoteSuggestedStack: StacksService['promoteSuggestedStack'] = (namespaceId) =>
    this.updateStackData({ type: 'nsId', id: namespaceId }, [
      { field: { '.tag': 'lifecycle_update', lifecycle_update: { '.tag': 'promoted' } } },
    ]);

  async #applyStackDataUpdates(
    namespaceId: string,
    updates: StackDataUpdate[],
    keeping: Promise<string> | undefined,
  ): Promise<{ stack: Stack; hlc?: Hlc }> {
    const previous = await this.#editing.requireStack(namespaceId);
    const next = { ...withStackData(previous, updates), max_hlc_micros: currentHlcMicros() };
    const hlc = this.#lastHlc.get(namespaceId);
    const answer = await this.#editing.show(previous, next, async () => {
      const sent = keeping
        ? await this.#unsent.deliver(await keeping)
        : await this.#editing.api.callApiV2('stacksUpdateStack', {
            namespace_id: namespaceId,
            stack_data_updates: updates,
            ...(hlc && { hlc }),
          });
      // An empty answer passes through and is handled below. Any other must hold a stack; if not,
      // this throws before anything is stored.
      return sent && { ...sent, stack: requireValue(sent.stack, 'response.stack') };
    });
    // The cloud gets it later.
    if (!answer) return { stack: next };
    if (answer.hlc) this.#lastHlc.set(namespaceId, answer.hlc);
    // The sharing data we had wins over the answer's, and the answer's fills in only where we had
    // none.
    const sharing = next.sharing_data ?? answer.stack.sharing_data;
    const stack = { ...answer.stack, ...(sharing && { sharing_data: sharing }) };
    await this.#editing.store.setStack(stack);
    return { ...answer, stack };
  }

  /** What is shown at once stays when the cloud is away. Who has been invited, for example, needs an answer. */
  #keep(edit: KeptEdit): Promise<string> | undefined {
    // One update that can't show at once keeps the whole edit out, as they are sent together.
    // Undefined tells the caller to call the API itself.
    return edit.updates?.every(isShownAtOnce) ? this.#unsent.add(edit) : undefined;
  }

  /** Pins the stack or not; without `isPinned` the pin changes. Answers the time of the change. */
  async #pinStack(
    namespaceId: string,
    { isPinned, hlc }: { isPinned?: boolean; hlc?: Hlc | undefined } = {},
  ): Promise<Hlc> {
    const { store, api } = this.#editing;
    const previous = await this.#editing.requireStack(namespaceId);
    const stacks = (await store.getStacks()) ?? [];
    // An explicit false unpins, since only undefined falls through to the opposite of the present
    // state.
    const pin = pinDataOf(isPinned ?? !isStackPinned(previous), stacks);
    const next = { ...previous, user_data: { ...previous.user_data, ...pin } };
    const changedAt = await this.#editing.show(previous, next, async () => {
      const { is_pinned, pinned_sort_key: sort_key } = pin;
      const argument = { namespace_id: namespaceId, is_pinned, sort_key, ...(hlc && { hlc }) };
      const answer = await api.callApiV2('stacksPinStack', argument);
      return requireValue(answer.hlc, 'response.hlc');
    });
    // Stored again after the answer, now with the cloud's time of the change.
    await store.setStack({ ...next, max_hlc_micros: changedAt.unix_micros });
    return changedAt;
  }
}

/** False for changes that are only the cloud's to say, or come after the stack has been made. */
function isShownWhileCreated({ field }: StackDataUpdate): boolean {
  // A change without a `field` gives undefined here, which isn't in the list, so it is shown.
  return !['archive_update', 'pending_recipients_update', 'super_share_config_update'].includes(
    field?.['.tag'],
  );
}
