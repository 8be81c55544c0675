import type { Observable } from 'rxjs';
import type { Hlc, Stack, StackDataUpdate, StackItem, StackSection } from '#api/records/stack.ts';
import type { Tagged } from '#api/records/tagged.ts';
import type { RouteResult } from '#api/route-table.ts';
import type { SectionEdit } from '#stack-model/sections.ts';
import type { NewStackLink, StackItemEdit, StackTarget } from '#stack-model/stack-edits.ts';
import type { StackText } from '#stack-model/unsent-texts.ts';

export type * from '#stack-model/stack-edits.ts';

export interface StackWithItems {
  stack: Stack;
  items: StackItem[];
}

/** A stack that the cloud stores elsewhere now. */
export interface StackNamespaceMigration {
  sharingId?: string;
  newNamespaceId: string;
  deprecatedNamespaceId: string;
}

export interface PreviewOptions {
  /** Asks the cloud even when there is a local copy. */
  refresh?: boolean;
  /** Has the cloud resolve the link anew. */
  forceTamsel?: boolean;
  /** Answers from the local copy and renews it afterwards. */
  fetchInBackground?: boolean;
}

export interface StackItemsChange {
  namespaceId: string;
  items: StackItem[];
  /** The stack has left the local copy: its items may still exist. */
  removedFromCache?: true;
}

/** What there is to show of a stack while it is being made. */
export type StackMutationEvent =
  | {
      requestId: string;
      eventType: 'optimisticEdit';
      stack: Pick<Stack, 'stack_data' | 'user_data'>;
      stackItemsForStack: StackItem[];
    }
  | { requestId: string; eventType: 'stackCreated'; namespaceId: string };

export interface NewStack {
  name: string;
  description?: string;
  emoji?: string;
  colorIndex?: number;
  isPinned?: boolean;
  /** "manual" when absent. */
  creationTypeTag?: string;
}

export interface ItemEditOptions {
  /** One edit tells the user of its failure unless this is true, several only if it is false. */
  hideSnackbarOnError?: boolean;
  /** Does nothing when the item already has these values. */
  skipOnEmptyUpdates?: boolean;
  updateLastModifiedTime?: boolean;
}

export interface BulkEditOptions {
  /** "callerOwnsCache" leaves the local copy alone until the cloud tells of the change. */
  cacheBehavior?: 'updateServiceCache' | 'callerOwnsCache';
  /** Names the stack by its share id, if it has one. */
  useV2Api?: boolean;
}

/** What the user is offered as the description of a stack. */
export interface StackDescriptionSuggestionState {
  text?: string;
  canRegenerate: boolean;
  /** Milliseconds since the epoch; while no other may be made. */
  regenerationCooldownExpiresAt?: number;
}

/**
 * The user's collections of links: a local copy that all windows share and that follows the cloud.
 * Edits show in it at once, go to the cloud one after the other, and are taken back when it refuses.
 * Failures reach the caller. What the user has written stays when the cloud can't be reached, and is sent
 * later, also after a restart. Runs in the main process.
 */
export interface StacksService {
  /** All stacks, from the local copy or else loaded. In no order: see `sortStacks`. */
  getStacks(forceFetch?: boolean, restartSync?: boolean): Promise<Stack[]>;
  /** The whole list for pages: now, loaded if need be, and after each change. */
  observeStacks(): Observable<Stack[]>;
  /** The whole list after each change from now on. */
  stacksObservable(): Observable<Stack[]>;
  /** Stacks that the whole company sees, in the same way. */
  publishedContentsObservable(): Observable<(Tagged<'stack'> & Stack)[]>;
  /** Items by `namespace_id`, without the stacks whose items were never loaded. */
  listAllStackItemsFromCache(): Promise<Record<string, StackItem[]>>;
  getStackItemsFromCache(namespaceId: string): Promise<StackItem[] | undefined>;
  /**
   * For pages: the items of each stack that were ever loaded, or else its links that wait for the cloud, then
   * those of one stack after each change.
   */
  observeStackItems(): Observable<StackItemsChange>;
  /** The items of one stack after each change from now on. */
  stackItemsObservable(): Observable<StackItemsChange>;
  /** Resolves when the items of all stacks are in the local copy, the pinned stacks' first. */
  listAllStackItemsOneByOne(): Promise<void>;
  listStackItems(namespaceId: string, bypassCache?: boolean): Promise<{ items: StackItem[] }>;
  /** Loads these stacks anew. */
  queryStacks(query: { namespaceIds: string[]; hlc?: Hlc }): Promise<{ stacks: Stack[] }>;
  refreshSingleStack(stack: Stack): Promise<void>;
  previewStack(shareId: string, options?: PreviewOptions): Promise<StackWithItems>;
  /** What a visitor sees by the public link. Fails with the cloud's answer, which has a status. */
  fetchPublicStackPreview(shareId: string): Promise<StackWithItems>;

  /**
   * The stack has temporary ids when it has to wait for the cloud. All edits take them.
   *
   * @param temporaryId the `namespace_id` that it has until then, for callers who put something into it at once:
   * they never leave an empty stack behind. See `newTemporaryId`.
   */
  createStack(stack: NewStack, temporaryId?: string): Promise<Stack>;
  /** Stacks that were made on this device, from now on. */
  createdStacks(): Observable<Stack>;
  /** Tells of stacks that are made under a request id, from now on. */
  stackMutationEvents(): Observable<StackMutationEvent>;
  /** Stacks that the cloud stores elsewhere, from now on: what is kept by their former id is to follow. */
  stackNamespaceMigrations(): Observable<StackNamespaceMigration>;
  updateStackData(
    target: StackTarget,
    updates: StackDataUpdate[],
    creationTypeTag?: string,
  ): Promise<{ stack: Stack; hlc?: Hlc }>;
  /** The same by the share id. Gives no stack when it isn't known here and the cloud is away. */
  updateSharedStack(request: {
    stackId: string;
    updates: StackDataUpdate[];
  }): Promise<{ stack?: Stack }>;
  /** Answers the section, as it will be when the cloud gets it later. */
  updateStackSection(request: { stackId: string; section: SectionEdit }): Promise<StackSection>;
  /** The section has the given id until the cloud has given it another. */
  createStackSection(request: { stackId: string; section: SectionEdit }): Promise<StackSection>;
  /** Pins a stack, or takes the pin away. Answers where the stack is stored. */
  togglePinStack(
    target: StackTarget,
    creationTypeTag?: string,
  ): Promise<{ hlc: Hlc; nsId: string }>;
  setStackSubscription(namespaceId: string, shareId: string, isSubscribed: boolean): Promise<void>;
  deleteStack(namespaceId: string): Promise<void>;
  /** Takes the stack away from a member. With the user's own address, they leave it. */
  removeStackMember(namespaceId: string, email: string): Promise<void>;
  /** Leaves a stack that the user has by its link or through a group. */
  removeVisitorAccess(namespaceId: string, shareId: string): Promise<void>;
  /** Makes a normal stack of one that the cloud suggested. */
  promoteSuggestedStack(namespaceId: string): Promise<{ stack?: Stack }>;
  readStackDescriptionSuggestion(shareId: string): Promise<StackDescriptionSuggestionState>;
  commitStackDescriptionSuggestion(
    shareId: string,
    text: string,
  ): Promise<StackDescriptionSuggestionState>;

  createStackItem(
    target: StackTarget,
    link: NewStackLink,
    creationTypeTag?: string,
  ): Promise<StackItem & { nsId: string }>;
  createStackItemsBatch(
    namespaceId: string,
    links: NewStackLink[],
    options?: { skipDelayedCacheRefresh?: boolean },
  ): Promise<RouteResult<'stacksCreateNativeStackItemBatch'>>;
  /** For files and folders of the cloud storage. Tells whether they have to wait for the cloud. */
  createKqzStackItemsBatch(
    namespaceId: string,
    links: NewStackLink[],
  ): Promise<{ isKept: boolean }>;
  updateStackItem(
    namespaceId: string,
    edit: StackItemEdit,
    options?: ItemEditOptions,
  ): Promise<void>;
  updateStackItemsBatch(
    namespaceId: string,
    edits: StackItemEdit[],
    options?: Pick<ItemEditOptions, 'hideSnackbarOnError'>,
  ): Promise<void>;
  /** For repairs of sort keys: the local copy keeps them even when the cloud refuses. */
  updateStackItems(
    namespaceId: string,
    edits: StackItemEdit[],
    options?: BulkEditOptions,
  ): Promise<void>;
  deleteStackItems(namespaceId: string, fileIds: string[]): Promise<void>;

  /**
   * The created items, in the order of the links. One that the cloud refused stands there with another
   * tag than "shortcut"; one that has to wait for the cloud has a temporary id. `stackId` is the share id,
   * here and below.
   */
  createStackItemsV2(request: { stackId: string; items: NewStackLink[] }): Promise<StackItem[]>;
  updateStackItemsV2(request: { stackId: string; updates: StackItemEdit[] }): Promise<void>;
  deleteStackItemsV2(request: { stackId: string; itemIds: string[] }): Promise<void>;

  /** What was written into the stack itself and its sections and the cloud doesn't have yet. */
  getUnsentTexts(shareId: string): Promise<StackText[]>;
  /** Resolves when the cloud has answered everything that was written into the stack until then. */
  untilTextsSettled(shareId: string): Promise<void>;
  /** The cloud's id of a section that had to wait for it, or else the given one. */
  getSectionId(id: string): Promise<string>;
  /** Before the user signs out. Tells how many edits the cloud hasn't taken; they end with the sign-in. */
  sendUnsent(): Promise<number>;
}

declare module '#mesh/services.ts' {
  interface Services {
    stacks: StacksService;
  }
}
