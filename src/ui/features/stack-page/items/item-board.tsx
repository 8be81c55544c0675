/*
 * Handles keyboard, mouse, selection and menu for the items of all sections, with one set of
 * listeners around them. Sections register blocks of item ids through the context, and joined in
 * section order these give the order for steps, ranges and moves. An event is traced to its item
 * by the data-item-id attribute and the cached stack, then acts on that item or the selection it
 * belongs to. Two things follow from activeId: which item children draws as the active one, and
 * where the keyboard returns. The context value never changes and reaches current state through a
 * ref.
 */
import {
  type KeyboardEvent,
  type MouseEvent,
  type ReactNode,
  type Ref,
  useEffect,
  useImperativeHandle,
  useMemo,
  useRef,
  useState,
} from 'react';
import { flushSync } from 'react-dom';
import type { StackSection } from '#api/records/stack.ts';
import { t } from '#i18n/i18n.ts';
import type { DetailItem } from '#stack-model/detail/detail-entry.ts';
import { sectionIdOrDefault } from '#stack-model/sections.ts';
import { isTemporaryId } from '#stack-model/temporary-ids.ts';
import { announce } from '#ui/design/announce/announce.ts';
import { isOnControl } from '#ui/design/element/is-on-control.ts';
import { isTextField } from '#ui/design/element/is-text-field.ts';
import { stackDetails } from '#ui/features/stacks/entry.ts';
import { copyText } from '#ui/page/copy-text.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import { useItemGuard } from '../sections/use-item-guard.ts';
import {
  type ItemBoard as Board,
  ItemBoardContext,
  ItemWithMenuContext,
} from './item-board-context.ts';
import { ItemMenu, type ItemMenuRequest } from './item-menu.tsx';
import { type ItemBlock, stepOfMove, stepToItem } from './item-steps.ts';
import { reportStackItemBug } from './stack-item-bug-report.ts';
import { useDeleteStackItems } from './use-delete-stack-items.ts';
import { isCheckbox, useItemSelection } from './use-item-selection.ts';
import { useLookAtItem } from './use-look-at-item.ts';
import { useRenameItem } from './use-rename-item.tsx';
import { useStackItemActions } from './use-stack-item-actions.ts';

export interface ItemBoardHandle {
  /** Scrolls to an item, which gets the keyboard next. Its section has to be open. */
  showItem: (id: string) => void;
  /** Gives the keyboard to the item that was shown last, or else to the first. */
  takeKeyboard: () => void;
}

export interface ItemBoardProps {
  onOpenComments: (itemId: string) => void;
  onSummarize: (item: DetailItem) => void;
  sections: readonly StackSection[];
  ref?: Ref<ItemBoardHandle>;
  /** Draws the sections. */
  children: (state: { selected: ReadonlySet<string>; activeId: string | undefined }) => ReactNode;
}

/**
 * All items of the page, whichever section they are in and however it shows them. By keyboard: the
 * arrows, Home and End go from item to item, Enter shows or opens one, F2 renames it, Delete removes it;
 * the space bar selects, with Shift a range, and Ctrl+A all; Alt with the arrows moves items.
 */
export function ItemBoard({
  sections,
  onOpenComments,
  onSummarize,
  ref,
  children,
}: ItemBoardProps) {
  const { stack, shareId, mayEdit } = useStackPage();
  const { open, look, endPreviewOf } = useLookAtItem();
  const rename = useRenameItem();
  const operations = useStackItemActions();
  const guard = useItemGuard();
  const selection = useItemSelection();
  const removeItems = useDeleteStackItems(selection);
  // biome-ignore lint/correctness/useExhaustiveDependencies: what is selected here is never offered elsewhere.
  useEffect(() => selection.clear, [selection.clear, shareId]);
  const boardRef = useRef<HTMLDivElement>(null);
  // A ref, so that a section which registers or leaves doesn't draw the board anew. It is read
  // when an event comes.
  const blocks = useRef(new Map<string, ItemBlock>());
  const [activeId, setActiveId] = useState<string>();
  const [menuRequest, setMenuRequest] = useState<ItemMenuRequest>();
  // Separate from the request, which stays after closing. The menu thus remains mounted with its
  // item while it closes, and only the mark on the item goes.
  const [hasOpenMenu, setHasOpenMenu] = useState(false);

  // A section that has registered nothing still gets an empty block, so it keeps its place among
  // the others and a move can take it into account.
  const readBlocks = () =>
    sections.map(({ id = '' }) => blocks.current.get(id) ?? { sectionId: id, ids: [], columns: 1 });
  // Holds only what registered blocks contain: blocks [a, b], [] and [c] give a, b, c.
  const readOrder = () => readBlocks().flatMap(({ ids }) => ids);
  // Reads the cache at the time of the call, so it also finds items that came after the last
  // render. The check for an empty id keeps a missing one from matching an item that has none.
  const findItem = (id: string | undefined) =>
    stackDetails
      .getStackPreviewCacheData(shareId)
      ?.items.find(({ api_file_id }) => !!id && api_file_id === id);

  /** Draws an item, wherever it stands. */
  function drawItem(id: string): HTMLElement | null | undefined {
    // Without flushSync React would draw later, and the query below could miss an item that is
    // only drawn because it is active. The id is escaped, as it goes into a selector.
    flushSync(() => setActiveId(id));
    return boardRef.current?.querySelector<HTMLElement>(`[data-item-id="${CSS.escape(id)}"]`);
  }

  function focusItem(id: string) {
    drawItem(id)?.focus({ preventScroll: false });
  }

  /** The keyboard stays on an item that moves, so nothing else tells that it did. */
  function sayPlace(id: string, before: DetailItem) {
    // Says the place within the section, such as 3 of 5 for the item at index 2. The section's
    // title comes first only if the item has changed sections. An item in no block, as in a closed
    // section, is passed over in silence.
    const { sectionId, ids = [] } = readBlocks().find((block) => block.ids.includes(id)) ?? {};
    const place = t('one_of', { numerator: ids.indexOf(id) + 1, denominator: ids.length });
    const title = sections.find((section) => section.id === sectionId)?.title;
    const isElsewhere = sectionId !== sectionIdOrDefault(before);
    if (sectionId) announce(isElsewhere && title ? `${title}: ${place}` : place);
  }

  useImperativeHandle(ref, () => ({
    showItem: (id) => drawItem(id)?.scrollIntoView({ block: 'center' }),
    // Relies on children giving tabindex 0 to one item, so after showItem this finds the item that
    // was shown.
    takeKeyboard: () =>
      boardRef.current?.querySelector<HTMLElement>('[data-item-id][tabindex="0"]')?.focus(),
  }));

  /** The keyboard goes along, or to the next item where the new section is closed. */
  function followMoved(id: string) {
    // Read before the next frame, while the item still has its old neighbours. The one after it is
    // preferred, then the one before.
    const order = readOrder();
    const place = order.indexOf(id);
    const next = order[place + 1] ?? order[place - 1];
    requestAnimationFrame(() => {
      focusItem(id);
      // The keyboard falls back to the body when the moved item has no element any more. If it
      // rests anywhere else, it is left there.
      if (next && document.activeElement === document.body) focusItem(next);
    });
  }

  /**
   * The keyboard goes to the next item, or it would be nowhere. It comes back with those that the cloud
   * keeps: another try must not remove the next one.
   */
  function remove(ids: readonly string[]) {
    // Shared by the two callbacks: onRefuse has to know where onRemove sent the keyboard.
    let next: string | undefined;
    removeItems(ids, {
      onRemove() {
        endPreviewOf(ids);
        // The keyboard moves only if its own item is among those that go.
        if (!activeId || !ids.includes(activeId)) return;
        const order = readOrder();
        // The search starts behind the last removed item. In a, b, c, d, removing b and c leads to
        // d, while removing c and d finds nothing behind and falls back to b.
        const last = Math.max(...ids.map((id) => order.indexOf(id)));
        next =
          order.slice(last + 1).find((id) => !ids.includes(id)) ??
          order.findLast((id) => !ids.includes(id));
        if (next) focusItem(next);
      },
      onRefuse() {
        const focused = document.activeElement?.getAttribute('data-item-id');
        // Goes back only if the keyboard still rests where onRemove put it. A user who has moved
        // on meanwhile isn't pulled away.
        if (activeId && next && focused === next) focusItem(activeId);
      },
    });
  }

  /** The items that an action on one means: a selected item takes the others along. */
  const idsWith = (id: string) => {
    const selected = selection.read();
    if (!selected.has(id)) return [id];
    const shown = readOrder().filter((one) => selected.has(one));
    // Equal sizes mean that all selected items are in view, so their order on the page is
    // complete.
    if (shown.length === selected.size) return shown;
    // Some stand in sections that were closed since, or are gone.
    const all = stackDetails.getStackPreviewCacheData(shareId)?.items ?? [];
    const ids = all.flatMap(({ api_file_id }) => api_file_id ?? []);
    // Those in view come first in page order, the rest follow in cache order. With a, b and x
    // selected and x in a closed section, the result is a, b, x.
    return [...shown, ...ids.filter((one) => selected.has(one) && !shown.includes(one))];
  };

  function openMenu(request: Omit<ItemMenuRequest, 'sectionIds'>) {
    const ids = idsWith(request.item.api_file_id ?? '');
    const items = ids.map((id) => findItem(id) ?? request.item);
    // The set names each section once, however many of the items stand in it. An item that isn't
    // in the cache is replaced by the one the menu was opened on.
    setMenuRequest({ ...request, sectionIds: new Set(items.map(sectionIdOrDefault)) });
    setHasOpenMenu(true);
  }

  const actions = {
    open,
    rename,
    remove: ({ api_file_id: id }: DetailItem) => id && remove(idsWith(id)),
    move({ api_file_id: id = '' }: DetailItem, sectionId: string) {
      // Settled before the guard is asked, so the move concerns the same items even if the
      // selection changes until it goes ahead.
      const itemIds = idsWith(id);
      guard.forMove(itemIds, sectionId, () => {
        void operations.moveItems({ sectionId, itemIds, method: 'menu' });
        // With the mouse, the keyboard stays where it is.
        if (menuRequest?.isByKey) followMoved(id);
      });
    },
    openComments: ({ api_file_id: id }: DetailItem) => id && onOpenComments(id),
    summarize: onSummarize,
    reportBug: (item: DetailItem) => void reportStackItemBug(stack, item),
    copyLink(item: DetailItem) {
      if (item.url) void copyText(item.url);
    },
  };

  // The context's functions are made once and would otherwise see only the first render's state.
  // They go through this ref, which the effect below fills again after each render.
  const latest = useRef({ actions, selection, readOrder, idsWith, openMenu });
  useEffect(() => {
    latest.current = { actions, selection, readOrder, idsWith, openMenu };
  });
  // The empty dependency list keeps the value the same for the board's whole life, so its
  // consumers aren't drawn anew when the selection or the active item changes.
  const board = useMemo<Board>(
    () => ({
      registerBlock(block) {
        blocks.current.set(block.sectionId, block);
        return () => {
          // A section may register a new block before the old one is taken back. The comparison
          // keeps that late cleanup from deleting the newer block.
          if (blocks.current.get(block.sectionId) === block) blocks.current.delete(block.sectionId);
        };
      },
      getDraggedItems(item) {
        const ids = latest.current.idsWith(item.api_file_id ?? '');
        // Falls back to the item itself, also when the selection yields no ids, so a drag has at
        // least one entry.
        return ids.length > 1 ? ids : [item.api_file_id ?? ''];
      },
      toggleSelection: (id, isRange) =>
        latest.current.selection.toggle(id, isRange, latest.current.readOrder()),
      openMenu: (item, anchor, isByKey) => latest.current.openMenu({ item, anchor, isByKey }),
      openComments: (item) => latest.current.actions.openComments(item),
      rename: (item) => latest.current.actions.rename(item),
      copyLink: (item) => latest.current.actions.copyLink(item),
      summarize: (item) => latest.current.actions.summarize(item),
    }),
    [],
  );

  /** The item around an element, unless it is only a placeholder. */
  function itemAt(target: EventTarget) {
    // React events also bubble up from portals, such as an overlay opened by an item. Such targets
    // aren't inside the board's element and are left out.
    const element =
      target instanceof Element && boardRef.current?.contains(target)
        ? target.closest<HTMLElement>('[data-item-id]')
        : null;
    const item = findItem(element?.dataset.itemId);
    // A temporary id alone marks a placeholder, but one with is_kept can be used like any other
    // item.
    const isPlaceholder = isTemporaryId(item?.api_file_id) && !item?.is_kept;
    return element && item && !isPlaceholder ? { element, item } : undefined;
  }

  function handleKeyDown(event: KeyboardEvent<HTMLDivElement>) {
    const place = itemAt(event.target);
    if (!place || event.defaultPrevented) return;
    const { element, item } = place;
    const id = item.api_file_id ?? '';
    const isOnItem = event.target === element;
    const isWriting = isTextField(event.target) && !isCheckbox(event.target);
    // Keys typed into a text field stay there, and Enter and the space bar work the control they
    // are pressed on. A checkbox doesn't count as writing, so the arrows still go from item to
    // item there.
    if (!isOnItem && (isWriting || event.key === 'Enter' || event.key === ' ')) return;
    const isCommand = event.ctrlKey || event.metaKey;
    const done = () => event.preventDefault();
    if (event.altKey) {
      const itemIds = idsWith(id);
      const isForward = event.key === 'ArrowDown' || event.key === 'ArrowRight';
      // Several go past what is next to all of them, whichever has the keyboard.
      const edge = itemIds.at(isForward ? -1 : 0) ?? id;
      // Moving b and c down starts from c, so both land behind d. Moving them up starts from b.
      const move = mayEdit && stepOfMove(readBlocks(), edge, event.key);
      // Where no move is possible, the key isn't prevented and the browser may use it.
      if (!move) return;
      done();
      guard.forMove(itemIds, move.sectionId, () => {
        void operations.moveItems({ ...move, itemIds, method: 'keyboard' });
        // The item's element may be another one now.
        requestAnimationFrame(() => {
          focusItem(id);
          sayPlace(id, item);
        });
      });
      return;
    }
    // Stands behind the Alt branch, which uses the same arrows. With Ctrl or Cmd held no step is
    // taken.
    const target = !isCommand && stepToItem(readBlocks(), id, event.key);
    if (target) {
      done();
      // Runs before the focus moves and names id as the item the step started from, which lets a
      // range grow with each step.
      if (event.shiftKey) selection.toggle(target, true, readOrder(), id);
      focusItem(target);
      return;
    }
    if (isCommand && event.key === 'a') {
      done();
      // Takes the items of registered blocks only, so those in closed sections aren't selected.
      selection.select(new Set(readOrder()));
    } else if (event.key === ' ') {
      done();
      selection.toggle(id, event.shiftKey, readOrder());
    } else if (event.key === 'Enter') {
      done();
      look(item);
    } else if (event.key === 'F2') {
      done();
      rename(item);
    } else if (event.key === 'Delete') {
      done();
      remove(idsWith(id));
    } else if (event.key === 'Escape' && selection.selected.size > 0) {
      done();
      selection.clear();
    } else if (event.key === 'ContextMenu' || (event.key === 'F10' && event.shiftKey)) {
      done();
      openMenu({ item, anchor: element, isByKey: true });
    }
  }

  function handleClick(event: MouseEvent<HTMLDivElement>) {
    const place = itemAt(event.target);
    // Buttons, links and the like inside an item deal with their own clicks.
    if (!place || event.defaultPrevented || isOnControl(place.element, event.target)) return;
    const id = place.item.api_file_id ?? '';
    setActiveId(id);
    // With a modifier the click selects, and Shift makes it a range. A plain click shows the item
    // and leaves the selection alone.
    if (event.shiftKey || event.ctrlKey || event.metaKey) {
      selection.toggle(id, event.shiftKey, readOrder());
    } else look(place.item);
  }

  return (
    <ItemBoardContext value={board}>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: it listens for the items in it */}
      <div
        ref={boardRef}
        onKeyDown={handleKeyDown}
        onClick={handleClick}
        onContextMenu={(event) => {
          const place = itemAt(event.target);
          // Beside the items, the browser's own menu opens.
          if (!place) return;
          event.preventDefault();
          // The menu opens at the pointer here, whereas by keyboard it has only the item's element
          // to go by.
          const point = { left: event.clientX, top: event.clientY };
          openMenu({ item: place.item, anchor: place.element, point, isByKey: false });
        }}
        onFocus={(event) => {
          // Focus events bubble in React, so the keyboard on a control inside an item makes that
          // item the active one too.
          const id = itemAt(event.target)?.item.api_file_id;
          if (id) setActiveId(id);
        }}
      >
        <ItemWithMenuContext value={hasOpenMenu ? menuRequest?.item.api_file_id : undefined}>
          {children({ selected: selection.selected, activeId })}
        </ItemWithMenuContext>
      </div>
      {menuRequest && (
        <ItemMenu
          request={menuRequest}
          onToggle={({ isOpen }) => setHasOpenMenu(isOpen)}
          mayEdit={mayEdit}
          sections={sections}
          actions={actions}
        />
      )}
    </ItemBoardContext>
  );
}
