/*
 * Publishes the stacks service under one name and keeps it usable across sign-outs. One
 * StacksSession at a time does the work, and the provided methods look it up at each call, so a
 * call made after a sign-out reaches the new session. The two objects for changes and news outlive
 * the sessions, which keeps streams that pages already follow alive. Many calls first pass their
 * arguments through withGivenIds, so that temporary ids lead to what the cloud has made since.
 */
import { map } from 'rxjs';
import { provide } from '#mesh/services.ts';
import { registerLogoutCallback } from '#services/logout/client.ts';
import type { LeftWork } from '#services/logout/left-work.ts';
import { isPublishedStack } from '#stack-model/stack.ts';
import { temporaryStackIdOf } from '#stack-model/temporary-ids.ts';
import { sendAfterStart } from '../after-start.ts';
import type { StacksService } from './contract.ts';
import { observeStackItems, observeStacks } from './present-streams.ts';
import { StackNews } from './stack-editing.ts';
import { StackChanges } from './stacks-cache.ts';
import { StacksSession, type StacksSessionOptions } from './stacks-session.ts';

/**
 * The changes and news are left out because the service makes them itself and hands the same two
 * to each session.
 */
export interface StacksServiceOptions extends Omit<StacksSessionOptions, 'changes' | 'news'> {
  leftWork: LeftWork;
}

export function startStacksService(options: StacksServiceOptions): Readonly<StacksService> {
  const changes = new StackChanges();
  const news = new StackNews();
  // The options are spread first, so the shared changes and news win over anything of the same
  // name in them.
  const begin = () => new StacksSession({ ...options, changes, news });
  let session = begin();
  // The callback reads the session when it runs, not now. Without an argument the session gets no
  // edits handed over, unlike in takeBack below.
  sendAfterStart(() => session.takeUpUnsent());
  // Both callbacks read the session variable late: getUnsent has to see the session that is
  // ending, takeBack the one that runs when the edits are given back.
  const leave = options.leftWork.register('stack-edits', {
    getUnsent: () => session.unsent.getUnsent(),
    takeBack: (edits) => session.takeUpUnsent(edits),
  });
  // The order matters. The unsent edits are handed over while the old session is still the current
  // one, then it ends, and only then does a new one take its place. With the new one first,
  // getUnsent would ask a session that has none of those edits.
  registerLogoutCallback('stacks', async (reason) => {
    await leave(reason);
    await session.end();
    session = begin();
  });

  /** Pages may go on for a moment with the ids of what was only being made. */
  const withGivenIds = <Value>(value: Value): Value => session.unsent.withGivenIds(value);
  // Gives both ids under which edits may name a stack. For a stack that the store doesn't have,
  // the second is derived from the share id, so its texts can still be found.
  const idsOf = async (wantedId: string): Promise<[shareId: string, namespaceId: string]> => {
    const shareId = withGivenIds(wantedId);
    const stack = await session.store.getSharedStack(shareId);
    // One that is just being made has left the local copy before it has its other ids.
    return [shareId, stack?.namespace_id ?? temporaryStackIdOf(shareId)];
  };

  return provide(
    'stacks',
    {
      getStacks: (...request) => session.getStacks(...request),
      observeStacks: () => observeStacks(changes, () => session.getStacks()),
      stacksObservable: () => changes.stacks$,
      publishedContentsObservable: () =>
        changes.stacks$.pipe(
          map((stacks) =>
            stacks.filter(isPublishedStack).map((stack) => ({ '.tag': 'stack', ...stack })),
          ),
        ),
      listAllStackItemsFromCache: () => session.store.getAllItems(),
      // Hands out a copy, so a caller who sorts or changes the array leaves the stored one alone.
      // Undefined stays undefined and tells an unknown stack from an empty one.
      async getStackItemsFromCache(namespaceId) {
        const items = await session.store.getStackItems(namespaceId);
        return items && [...items];
      },
      observeStackItems: () => observeStackItems(changes, () => session.getShownItems()),
      stackItemsObservable: () => changes.items$,
      listAllStackItemsOneByOne: () => session.loadAllItems(),
      // An empty stored list counts as known and is returned without a request. Only undefined, or
      // bypassCache, leads to the loader.
      async listStackItems(wantedId, bypassCache = false) {
        const namespaceId = withGivenIds(wantedId);
        const known = bypassCache ? undefined : await session.store.getStackItems(namespaceId);
        return { items: known ? [...known] : await session.loader.listItems(namespaceId) };
      },
      queryStacks: (query) => session.loader.query(query),
      refreshSingleStack: ({ namespace_id = '' }) => session.loader.refresh(namespace_id),
      previewStack: (...request) => session.loader.preview(...withGivenIds(request)),
      // Goes straight to the API with 'none' as its third argument and past the session, so
      // neither the store nor the unsent edits play a part. Absent fields become an empty stack
      // and an empty list.
      async fetchPublicStackPreview(shareId) {
        const argument = { sharing_id: shareId };
        const answer = await options.api.callApiV2('stacksPreviewPublicStack', argument, 'none');
        return { stack: answer.stack ?? {}, items: answer.items ?? [] };
      },

      // The temporary id goes through unchanged, as it is the name by which later calls refer to
      // the new stack.
      createStack: (stack, temporaryId) => session.stacks.createStack(stack, temporaryId),
      createdStacks: () => news.created$,
      stackMutationEvents: () => news.mutations$,
      stackNamespaceMigrations: () => news.migrations$,
      updateStackData: (...edit) => session.stacks.updateStackData(...edit),
      updateSharedStack: (edit) => session.stacks.updateSharedStack(withGivenIds(edit)),
      updateStackSection: (edit) => session.sections.update(withGivenIds(edit)),
      createStackSection: (edit) => session.sections.create(withGivenIds(edit)),
      togglePinStack: (...edit) => session.stacks.togglePinStack(...edit),
      setStackSubscription: (...edit) => session.stacks.setStackSubscription(...withGivenIds(edit)),
      deleteStack: (namespaceId) => session.removals.deleteStack(withGivenIds(namespaceId)),
      removeStackMember: (...edit) => session.removals.removeStackMember(...withGivenIds(edit)),
      removeVisitorAccess: (...edit) => session.removals.removeVisitorAccess(...withGivenIds(edit)),
      promoteSuggestedStack: (namespaceId) =>
        session.stacks.promoteSuggestedStack(withGivenIds(namespaceId)),
      readStackDescriptionSuggestion: (shareId) => session.descriptions.read(shareId),
      commitStackDescriptionSuggestion: (...suggestion) =>
        session.descriptions.commit(...suggestion),

      createStackItem: (...edit) => session.newLinks.createStackItem(...edit),
      createStackItemsBatch: (...edit) =>
        session.newLinks.createStackItemsBatch(...withGivenIds(edit)),
      createKqzStackItemsBatch: (...edit) =>
        session.newLinks.createKqzStackItemsBatch(...withGivenIds(edit)),
      updateStackItem: (...edit) => session.items.updateStackItem(...withGivenIds(edit)),
      updateStackItemsBatch: (...edit) =>
        session.items.updateStackItemsBatch(...withGivenIds(edit)),
      updateStackItems: (...edit) => session.items.updateStackItems(...withGivenIds(edit)),
      deleteStackItems: (...edit) => session.items.deleteStackItems(...withGivenIds(edit)),
      createStackItemsV2: (edit) => session.newLinks.createStackItemsV2(withGivenIds(edit)),
      updateStackItemsV2: (edit) => session.items.updateStackItemsV2(withGivenIds(edit)),
      deleteStackItemsV2: (edit) => session.items.deleteStackItemsV2(withGivenIds(edit)),
      // Awaits the ids first, since the texts are looked up by share id and namespace id together.
      getUnsentTexts: async (id) => session.unsent.textsOf(...(await idsOf(id))),
      untilTextsSettled: async (id) => session.unsent.untilStackSettled(...(await idsOf(id))),
      getSectionId: async (id) => withGivenIds(id),
      sendUnsent: () => session.unsent.sendAll(),
    },
    { dependencies: ['hvk-api'] },
  );
}
