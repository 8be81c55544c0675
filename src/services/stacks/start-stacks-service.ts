import { map } from 'rxjs';
import { provide } from '#mesh/services.ts';
import { registerLogoutCallback } from '#services/logout/client.ts';
import type { LeftWork } from '#services/logout/left-work.ts';
import { isPublishedStack } from '#stack-model/stack.ts';
import { sendAfterStart } from '../after-start.ts';
import type { StacksService } from './contract.ts';
import { observeStackItems, observeStacks } from './present-streams.ts';
import { StackNews } from './stack-editing.ts';
import { StackChanges } from './stacks-cache.ts';
import { StacksSession, type StacksSessionOptions } from './stacks-session.ts';

export interface StacksServiceOptions extends Omit<StacksSessionOptions, 'changes' | 'news'> {
  leftWork: LeftWork;
}

export function startStacksService(options: StacksServiceOptions): Readonly<StacksService> {
  const changes = new StackChanges();
  const news = new StackNews();
  const begin = () => new StacksSession({ ...options, changes, news });
  let session = begin();
  sendAfterStart(() => session.unsent.ready());
  const leave = options.leftWork.register('stack-edits', {
    getUnsent: () => session.unsent.getUnsent(),
    takeBack: (edits) => session.unsent.takeBack(edits),
  });
  registerLogoutCallback('stacks', async (reason) => {
    await leave(reason);
    await session.end();
    session = begin();
  });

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
      async getStackItemsFromCache(namespaceId) {
        const items = await session.store.getStackItems(namespaceId);
        return items && [...items];
      },
      observeStackItems: () => observeStackItems(changes, () => session.store.getAllItems()),
      stackItemsObservable: () => changes.items$,
      listAllStackItemsOneByOne: () => session.loader.loadAllItems(),
      async listStackItems(namespaceId, bypassCache = false) {
        const known = bypassCache ? undefined : await session.store.getStackItems(namespaceId);
        return { items: known ? [...known] : await session.loader.listItems(namespaceId) };
      },
      queryStacks: (query) => session.loader.query(query),
      refreshSingleStack: ({ namespace_id = '' }) => session.loader.refresh(namespace_id),
      previewStack: (...request) => session.loader.preview(...request),
      async fetchPublicStackPreview(shareId) {
        const argument = { sharing_id: shareId };
        const answer = await options.api.callApiV2('stacksPreviewPublicStack', argument, 'none');
        return { stack: answer.stack ?? {}, items: answer.items ?? [] };
      },

      createStack: (stack) => session.stacks.createStack(stack),
      createdStacks: () => news.created$,
      stackMutationEvents: () => news.mutations$,
      stackNamespaceMigrations: () => news.migrations$,
      updateStackData: (...edit) => session.stacks.updateStackData(...edit),
      updateSharedStack: (edit) => session.stacks.updateSharedStack(edit),
      updateStackSection: (edit) => session.stacks.updateStackSection(edit),
      createStackSection: (edit) => session.stacks.createStackSection(edit),
      togglePinStack: (...edit) => session.stacks.togglePinStack(...edit),
      setStackSubscription: (...edit) => session.stacks.setStackSubscription(...edit),
      deleteStack: (namespaceId) => session.stacks.deleteStack(namespaceId),
      removeStackMember: (...edit) => session.stacks.removeStackMember(...edit),
      removeVisitorAccess: (...edit) => session.stacks.removeVisitorAccess(...edit),
      promoteSuggestedStack: (namespaceId) => session.stacks.promoteSuggestedStack(namespaceId),
      readStackDescriptionSuggestion: (shareId) => session.descriptions.read(shareId),
      commitStackDescriptionSuggestion: (...suggestion) =>
        session.descriptions.commit(...suggestion),

      createStackItem: (...edit) => session.items.createStackItem(...edit),
      createStackItemsBatch: (...edit) => session.items.createStackItemsBatch(...edit),
      createKqzStackItemsBatch: (...edit) => session.items.createKqzStackItemsBatch(...edit),
      updateStackItem: (...edit) => session.items.updateStackItem(...edit),
      updateStackItemsBatch: (...edit) => session.items.updateStackItemsBatch(...edit),
      updateStackItems: (...edit) => session.items.updateStackItems(...edit),
      deleteStackItems: (...edit) => session.items.deleteStackItems(...edit),
      createStackItemsV2: (edit) => session.items.createStackItemsV2(edit),
      updateStackItemsV2: (edit) => session.items.updateStackItemsV2(edit),
      deleteStackItemsV2: (edit) => session.items.deleteStackItemsV2(edit),
      async untilTextsSettled(shareId) {
        const stacks = (await session.store.getStacks()) ?? [];
        const stack = stacks.find(({ sharing_id }) => sharing_id === shareId);
        await session.unsent.untilStackSettled(shareId, stack?.namespace_id);
      },
      getSectionId: async (id) => session.unsent.sectionIdOf(id),
      sendUnsent: () => session.unsent.sendAll(),
    },
    { dependencies: ['hvk-api'] },
  );
}
