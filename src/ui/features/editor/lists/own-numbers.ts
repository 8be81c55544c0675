import { $isListItemNode, $isListNode, ListItemNode, type ListNode } from '@lexical/list';
import type { ElementTransformer } from '@lexical/markdown';
import {
  $findMatchingParent,
  $getSelection,
  $getState,
  $isElementNode,
  $isRangeSelection,
  $setState,
  createState,
  type DOMConversionMap,
  type ElementNode,
  type LexicalNode,
} from 'lexical';

/** The number that an item was written with; 0 for items that are counted. Who adds an item gets a new number. */
const numberState = createState('ownNumber', {
  parse: (value) => (typeof value === 'number' && Number.isSafeInteger(value) ? value : 0),
  resetOnCopyNode: true,
});

/**
 * "2. Liability, 5. Fees" names clauses, which keep their numbers whatever comes or goes beside them. Other lists are
 * counted, and so are those whose numbers come twice.
 */
export function $keepOwnNumbers(nodes: readonly LexicalNode[]): void {
  for (const node of nodes) {
    if (!$isElementNode(node)) continue;
    const children = node.getChildren();
    if ($isListNode(node)) {
      const items = $findNumbered(node);
      const numbers = items.map((item) => $getState(item, numberState));
      const [first = 0] = numbers;
      const isCounted = numbers.every((number, place) => number === first + place);
      if (first && isCounted) node.setStart(first);
      if (isCounted || numbers.includes(0) || new Set(numbers).size < numbers.length) {
        for (const item of items) $setState(item, numberState, 0);
      }
    }
    $keepOwnNumbers(children);
  }
}

/** The numbers of the items, in their order. Those that only hold a list have none. */
function $countItems(list: ListNode): ReadonlyMap<LexicalNode, number> {
  const counted = new Map<LexicalNode, number>();
  const taken = new Set<number>();
  let next = list.getStart();
  for (const item of $findNumbered(list)) {
    const own = $getState(item, numberState);
    while (taken.has(next)) next += 1;
    const number = own && !taken.has(own) ? own : next;
    counted.set(item, number);
    taken.add(number);
    next = number + 1;
  }
  return counted;
}

/** Shows the numbers. The library counts from the first item on. */
export function $showNumbers(list: ListNode): void {
  if (list.getListType() !== 'number') return;
  for (const [item, number] of $countItems(list)) {
    if ($isListItemNode(item) && item.getValue() !== number) item.setValue(number);
  }
}

function $findNumbered(list: ListNode): ListItemNode[] {
  if (list.getListType() !== 'number') return [];
  return list
    .getChildren()
    .filter($isListItemNode)
    .filter((item) => item.getChildrenSize() !== 1 || !$isListNode(item.getFirstChild()));
}

/** Stands around a number until the library has written its own before it. */
const sign = '\uE00C';
const numberPattern = new RegExp(`\\d+\\. ${sign}(\\d+)${sign}`, 'g');

/** The same transformer for lists, which reads and writes the numbers of items. */
export function withOwnNumbers(transformer: ElementTransformer): ElementTransformer {
  return {
    ...transformer,
    export(node, exportChildren) {
      const counted = new Map<LexicalNode, ReadonlyMap<LexicalNode, number>>();
      const writeNumber = (item: LexicalNode) => {
        const list = item.getParent();
        if (!$isListNode(list)) return '';
        const numbers = counted.get(list) ?? $countItems(list);
        counted.set(list, numbers);
        const number = numbers.get(item);
        return number === undefined ? '' : sign + number + sign;
      };
      // Behind an empty first line, the others would no longer belong to the item.
      const writeItem = (item: ElementNode) =>
        writeNumber(item) + exportChildren(item).replace(/^(?:[^\S\n]*\n)+/, '');
      const written = transformer.export(node, writeItem);
      return written?.replace(numberPattern, '$1. ') ?? null;
    },
    replace(block, children, match, isImport) {
      const isTaken = transformer.replace(block, children, match, isImport);
      const number = Number.parseInt(match[0]?.trim() ?? '', 10);
      if (isTaken === false || !number) return isTaken;
      const item = children[0]?.getParent();
      if (!isImport) $takeTypedNumber(number);
      else if ($isListItemNode(item)) $setState(item, numberState, number);
      return isTaken;
    },
  };
}

/** Whoever types "5." below "2." leaves numbers out. Many type "1." before each item, which is counted. */
function $takeTypedNumber(number: number): void {
  const selection = $getSelection();
  const node = $isRangeSelection(selection) ? selection.anchor.getNode() : null;
  const item = node && $findMatchingParent(node, $isListItemNode);
  const list = item?.getParent();
  if (!item || !$isListNode(list)) return;
  const counted = [...$countItems(list)];
  if (!counted.some(([one, its]) => item.is(one) && number > its)) return;
  for (const [one, its] of counted) $setState(one, numberState, item.is(one) ? number : its);
}

/** Reads the numbers of pages, which the library would count anew. */
export const numberedItems: DOMConversionMap = {
  li: (element) => {
    const read = ListItemNode.importDOM?.()?.li?.(element);
    if (!read) return null;
    return {
      priority: 1,
      conversion(item) {
        const output = read.conversion(item);
        const node = output?.node;
        const number = numberOf(item);
        if (number && !Array.isArray(node) && $isListItemNode(node)) {
          $setState(node, numberState, number);
        }
        return output;
      },
    };
  },
};

const numbersOfPages = new WeakMap<Element, ReadonlyMap<Element, number>>();

function numberOf(item: Element): number | undefined {
  const { parentElement: list } = item;
  if (!(list instanceof HTMLOListElement)) return undefined;
  const known = numbersOfPages.get(list);
  if (known) return known.get(item);
  const items = [...list.children].filter((child) => child instanceof HTMLLIElement);
  const step = list.reversed ? -1 : 1;
  let next = list.reversed && !list.hasAttribute('start') ? items.length : list.start;
  const numbers = new Map<Element, number>();
  for (const one of items) {
    if (one.hasAttribute('value')) next = one.value;
    numbers.set(one, next);
    next += step;
  }
  numbersOfPages.set(list, numbers);
  return numbers.get(item);
}
