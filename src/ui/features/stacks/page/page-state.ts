import { atom, type PrimitiveAtom, type WritableAtom } from 'jotai';
import { atomWithStorage } from 'jotai/utils';
import { isStackDetailPath } from '#stack-model/stack.ts';
import { currentPathAtom } from '#ui/shell/state/current-path.ts';

// What the parts of a stack's page share.

/** Empty while another page is open. What is written meanwhile is there when the page comes back. */
function onStackPage<Value>(empty: Value): WritableAtom<Value, [Value], void> {
  const stored: PrimitiveAtom<Value> = atom(empty);
  return atom(
    (get) => (isStackDetailPath(get(currentPathAtom) ?? '') ? get(stored) : empty),
    (_get, set, value: Value) => set(stored, () => value),
  );
}

export const editingSectionIdAtom = onStackPage<string | undefined>(undefined);

/** The item that is shown beside the others. */
export const previewedStackItemIdAtom = onStackPage<string | undefined>(undefined);

export const unsyncSectionModalStateAtom = atom<{
  isOpen: boolean;
  actionType: string;
  /** Goes on with what the user wanted, once the section follows no folder any more. */
  pendingAction: (() => void) | undefined;
  sectionId: string;
  sharingId: string;
}>({ isOpen: false, actionType: 'edit', pendingAction: undefined, sectionId: '', sharingId: '' });

export const stackChatOpenAtom = onStackPage(false);
/** The user has closed it beside a stack that was only being made. */
export const newStackChatClosedAtom = atom(false);
/** Rises with each wish to open the chat. */
export const stackChatOpenRequestTokenAtom = atom(0);

const readAtStart = { getOnInit: true };

/** The stacks beside which the user has closed the chat, by share id. */
export const stackChatSidebarUserClosedAtom = atomWithStorage<Readonly<Record<string, boolean>>>(
  'stackChatSidebarUserClosed',
  {},
  undefined,
  readAtStart,
);
/** Pixels. */
export const stackChatSidebarWidthAtom = atomWithStorage(
  'stackChatSidebarWidth',
  400 as number,
  undefined,
  readAtStart,
);

export const selectedStackItemIdsAtom = atom<ReadonlySet<string>>(new Set<string>());
/** Where a selection of several begins. */
export const selectionAnchorItemIdAtom = atom<string | undefined>(undefined);
export const lastRangeSelectionAtom = atom<ReadonlySet<string>>(new Set<string>());
