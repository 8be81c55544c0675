import { moveChatsBeside } from '../chat/unsent-questions.ts';

interface NextPage {
  shareId: string;
  /** Whether the user was in the chat beside the stack. */
  isFromChat?: boolean;
  /** The name of the control that the user was at. */
  label?: string | undefined;
}

/** What takes the place of the open page. */
let next: NextPage | undefined;

/**
 * A stack that is being made gets a page of its own once it has a name, and another one when the cloud has made
 * it after a while. Before each: what was begun on the open page goes on there.
 *
 * @param from the share id of the open page, "" for that of a new stack.
 */
export function prepareNextPage(from: string, to: string): void {
  moveChatsBeside(from, to);
  next = { shareId: to };
}

/** For a page that goes. */
export function noteKeyboard(page: HTMLElement | null): void {
  const focused = document.activeElement;
  if (!next || !focused || !page?.contains(focused)) return;
  next.isFromChat = focused.closest('[data-is-stack-chat]') !== null;
  next.label = labelOf(focused);
}

/** For a page that comes: the keyboard goes on at the same control, or at the title where there is none. */
export function takeKeyboard(shareId: string, title: HTMLElement | null): void {
  if (next?.shareId !== shareId) return;
  const { isFromChat, label } = next;
  // The chat comes a little later.
  if (isFromChat) return;
  next = undefined;
  if (label === undefined || document.activeElement !== document.body) return;
  const buttons = [...(title?.closest('main')?.querySelectorAll('button') ?? [])];
  const same = buttons.find((button) => label && labelOf(button) === label);
  (same ?? title?.querySelector('button'))?.focus({ preventScroll: true });
}

/** For a chat that opens by itself beside a stack. */
export function takeKeyboardOfChat(shareId: string): boolean {
  if (next?.shareId !== shareId || !next.isFromChat) return false;
  next = undefined;
  return true;
}

function labelOf({ ariaDescription, ariaLabel, textContent }: Element): string {
  return ariaDescription ?? ariaLabel ?? textContent ?? '';
}
