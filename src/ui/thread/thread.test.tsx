/*
 * Drives a whole conversation in a browser by clicks and keys, and checks where it scrolls, what
 * becomes of a text that is waiting or has failed, and who has the keyboard. Most tests render
 * `Conversation`, whose answer can be made longer and whose questions come from the real prompt
 * field. Layout, observers and renders finish later than the action that caused them, so results
 * are mostly polled for; a plain `expect` stands where something must not have changed or has
 * settled already.
 */
import { atom, getDefaultStore, useAtomValue } from 'jotai';
import { createRef, useState } from 'react';
import { expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { Modal } from '#ui/design/modal/modal.tsx';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { collectEarlyTyping } from '#ui/page/early-typing.ts';
import { Answer } from './messages/answer.tsx';
import { Question } from './messages/question.tsx';
import { PromptField, type PromptFieldProps } from './prompt/prompt-field.tsx';
import { scroller } from './thread.css.ts';
import { Thread } from './thread.tsx';
import { type PromptHandle, PromptRefContext } from './thread-handle.ts';

const field = page.getByRole('textbox');
const button = (name: string) => page.getByRole('button', { name });

/** Answers each question by one that grows when its own button is pressed. */
function Conversation(props: Partial<PromptFieldProps>) {
  // The text of a question is also its React key, so a test has to send one that isn't in the list
  // yet.
  const [questions, setQuestions] = useState<string[]>(['First']);
  // Far more than fits into 400 pixels, so there is something to scroll from the start.
  const [lines, setLines] = useState(60);
  return (
    <div style={{ display: 'flex', height: 400 }}>
      <Thread
        lastQuestion={questions.length}
        header={
          <button type="button" onClick={() => setLines(lines + 20)}>
            Grow
          </button>
        }
        footer={
          <PromptField
            placeholder="Ask"
            isRunning={false}
            onSend={(text) => setQuestions([...questions, text])}
            {...props}
          />
        }
      >
        <Answer>
          {Array.from({ length: lines }, (_, line) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: lines are only added
            <p key={line}>Line {line}</p>
          ))}
        </Answer>
        {questions.map((text) => (
          <Question key={text} text={text} />
        ))}
      </Thread>
    </div>
  );
}

/**
 * `style` gives a single class name here, as it is called without a list of others. A composed
 * style would give several, separated by spaces, and the selector would no longer match.
 */
function findScroller(): HTMLElement {
  const element = document.querySelector<HTMLElement>(`.${scroller}`);
  if (!element) throw new Error('There is no conversation');
  return element;
}

/**
 * Pixels still hidden below the view, 0 at the end. `scrollTop` can be a fraction where the other
 * two are whole: 1600 - 1199.6 - 400 leaves 0.4, which counts as 0.
 */
const toEnd = ({ scrollHeight, scrollTop, clientHeight }: HTMLElement) =>
  Math.round(scrollHeight - scrollTop - clientHeight);

it('follows what grows, leaves who reads above alone, and goes to the end with their question', async () => {
  await renderInTheme(<Conversation />);
  const element = findScroller();
  await expect.poll(() => toEnd(element)).toBe(0);
  const before = element.scrollHeight;
  await button('Grow').click();
  await expect.poll(() => element.scrollHeight).toBeGreaterThan(before);
  await expect.poll(() => toEnd(element)).toBe(0);

  // Near the end, until more comes below.
  element.scrollTop -= 300;
  // 300 pixels are beyond the 24 that count as being at the end, so the view stops following, but
  // short of the 400 from which the button is offered. Twenty more lines below carry the distance
  // past that.
  await expect.poll(() => toEnd(element)).toBe(300);
  await button('Grow').click();
  await expect.element(button('Scroll to bottom')).toBeVisible();

  element.scrollTop = 200;
  const later = element.scrollHeight;
  await button('Grow').click();
  await expect.poll(() => element.scrollHeight).toBeGreaterThan(later);
  // Whoever would follow has done so by then.
  await new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve)));
  expect(element.scrollTop).toBe(200);

  await field.fill('Second');
  // The view was left at 200 and no longer follows, so it is the new question that has to bring it
  // to the end.
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByText('Second')).toBeVisible();
  await expect.poll(() => toEnd(element)).toBe(0);
  await expect.element(field).toHaveValue('');
});

it('turns its pages by key while the user writes, unless the text is longer than the field', async () => {
  await renderInTheme(<Conversation />);
  const element = findScroller();
  await expect.poll(() => toEnd(element)).toBe(0);
  await field.fill('One line');
  // Two steps up and one down leave the view one step from the end. A step is 0.875 of the visible
  // height: 262.5 pixels if that were 300.
  await userEvent.keyboard('{PageUp}{PageUp}{PageDown}');
  await expect.poll(() => toEnd(element)).toBeGreaterThan(100);
  const { scrollTop } = element;
  // Thirty line breaks make the text taller than its field, so `turnPages` leaves the key to the
  // field and the messages stay put.
  await field.fill('Line\n'.repeat(30));
  await userEvent.keyboard('{PageUp}');
  // A precision of -1 accepts a difference of less than 5 pixels.
  expect(element.scrollTop).toBeCloseTo(scrollTop, -1);
});

it('gives back a text that could not be sent, and keeps one for its conversation', async () => {
  // Sending hangs until the test rejects it, which leaves time to write a second text while the
  // first is on its way.
  const { promise, reject } = Promise.withResolvers<void>();
  const onSend = () => promise;
  const props = { conversationId: 'kept', onSend };
  const screen = await renderInTheme(<Conversation {...props} />);
  await field.fill('  An important question ');
  await button('Send').click();
  await expect.element(field).toHaveValue('');
  await field.fill('And more');
  reject(new Error('no network'));
  await expect.element(page.getByRole('alert').or(page.getByRole('status'))).toBeVisible();
  // The returned text comes first, with its outer spaces, and a line break parts it from what was
  // written meanwhile.
  const text = '  An important question \nAnd more';
  await expect.element(field).toHaveValue(text);
  // Takes the whole conversation off the page: the text has to outlive its components and be found
  // again by the id 'kept'.
  await screen.rerender(<p>Elsewhere</p>);
  await screen.rerender(<Conversation {...props} />);
  await expect.element(field).toHaveValue(text);
});

it('a message waits for its files, and stays when one of them fails', async () => {
  const files = { list: null, addButton: null };
  const screen = await renderInTheme(<Conversation attachments={{ ...files, isReading: true }} />);
  await field.fill('Which ones?');
  await userEvent.keyboard('{Enter}');
  // Reading ends with a failure that wasn't there when Enter was pressed, so the message must not
  // leave.
  await screen.rerender(<Conversation attachments={{ ...files, failureCount: 1 }} />);
  await expect.element(button('Send')).toBeEnabled();
  await expect.element(field).toHaveValue('Which ones?');

  // This time the failure is known before Enter and the count stays at 1 during the wait, so the
  // message goes out once reading ends.
  await screen.rerender(
    <Conversation attachments={{ ...files, failureCount: 1, isReading: true }} />,
  );
  await userEvent.keyboard('{Enter}');
  await screen.rerender(<Conversation attachments={{ ...files, failureCount: 1 }} />);
  await expect.element(field).toHaveValue('');
  await expect.element(page.getByText('Which ones?')).toBeVisible();
});

it('gets what was typed before it was there, unless that was meant for something else', async () => {
  collectEarlyTyping();
  const open = vi.fn();
  const opener = (
    <button type="button" onClick={open}>
      New chat
    </button>
  );
  const screen = await renderInTheme(opener);
  await button('New chat').click();
  // There is no field yet. The letters have to turn up in it once it mounts, ahead of those typed
  // afterwards.
  await userEvent.keyboard('Who leads{Enter}');
  await screen.rerender(<Conversation autoFocus />);
  await expect.element(field).toHaveFocus();
  await userEvent.keyboard(' it?');
  await expect.element(field).toHaveValue('Who leads it?');

  // The button was the last thing clicked, so an Enter that got through to it would have counted
  // as a second press.
  expect(open).toHaveBeenCalledOnce();

  await screen.rerender(opener);
  // Typed before the click that opens the conversation, so these letters aren't meant for it and
  // the field has to start empty.
  await userEvent.keyboard('jk');
  await button('New chat').click();
  await screen.rerender(<Conversation autoFocus />);
  await expect.element(field).toHaveFocus();
  await expect.element(field).toHaveValue('');

  // Whoever types on while a dialog comes can still answer it.
  await screen.rerender(
    <div role="dialog" aria-modal="true">
      {opener}
    </div>,
  );
  button('New chat').element().focus();
  // Focusing the button from code doesn't press it, and earlier presses are wiped here, so the one
  // call that counts is the Enter inside the dialog.
  open.mockClear();
  await userEvent.keyboard('jk{Enter}');
  expect(open).toHaveBeenCalledOnce();
});

// Each row names the element that is clicked first and the one that should have the keyboard once
// the conversation is there. A button gives it up; a text input keeps it.
it.each([
  ['Link', 'Message'],
  ['Name', 'Name'],
])('what comes while the keyboard is at %s finds it at %s', async (used, expected) => {
  const screen = await renderInTheme(<PageWithThread isThere={false} />);
  await page.getByTestId(used).click();
  await screen.rerender(<PageWithThread isThere />);
  // The 'Name' input is a textbox too and comes first in the page, so the field of the
  // conversation is the second match, at index 1.
  await expect.element(field.nth(1)).toBeVisible();
  await expect.element(page.getByLabelText(expected, { exact: true })).toHaveFocus();
});

/** A conversation takes the keyboard when it comes, unless somebody is writing elsewhere. */
function PageWithThread({ isThere }: { isThere: boolean }) {
  // React calls the ref with the handle once the thread is in the page, so the keyboard is asked
  // for while the element clicked before may still hold it.
  return (
    <>
      <input data-testid="Name" aria-label="Name" />
      <button type="button" data-testid="Link">
        Link
      </button>
      {isThere && (
        <Thread
          ref={(thread) => thread?.takeFreeKeyboard()}
          footer={
            <PromptField
              label="Message"
              placeholder="Ask"
              isRunning={false}
              onSend={() => undefined}
            />
          }
        >
          {undefined}
        </Thread>
      )}
    </>
  );
}

const isOpenAtom = atom(false);

function LatePrompt() {
  const isOpen = useAtomValue(isOpenAtom);
  return isOpen && <PromptField placeholder="Ask" isRunning={false} onSend={() => {}} />;
}

it('keys that come right when the field appears stay in it', async () => {
  // Runs before React has come to the effects of the field.
  const observer = new MutationObserver(() => {
    const input = document.querySelector('textarea');
    if (!input) return;
    // Once is enough: a later change to the page would type the letters again.
    observer.disconnect();
    input.focus();
    // Unlike setting `value`, this goes through the browser's own editing and fires input events,
    // as real keys do.
    for (const letter of 'ab') document.execCommand('insertText', false, letter);
  });
  observer.observe(document.body, { childList: true, subtree: true });
  await renderInTheme(<LatePrompt />);
  // The timer lets React draw the field in a task of its own, and the atom is set from outside any
  // component.
  setTimeout(() => getDefaultStore().set(isOpenAtom, true));
  await expect.element(field).toHaveValue('ab');
});

/**
 * Shared through the context, so that `Sources` can reach the field without a prop on it.
 */
const promptRef = createRef<PromptHandle>();

/** Sends with what was chosen when the dialog closes. */
function Sources() {
  const [step, setStep] = useState<'closed' | 'open' | 'sent'>('closed');
  const send = () => {
    // The dialog is still open at this point. The next line closes it and removes 'Attach' at
    // once, so the keyboard can't go back to the button that opened it.
    promptRef.current?.focus();
    setStep('sent');
  };
  return (
    <PromptRefContext value={promptRef}>
      <button type="button">Copy</button>
      {step !== 'sent' && (
        <button type="button" onClick={() => setStep('open')}>
          Attach
        </button>
      )}
      <PromptField placeholder="Ask" isRunning={false} onSend={() => {}} />
      <Modal open={step === 'open'} onRequestClose={send}>
        <Modal.Title>Sources</Modal.Title>
      </Modal>
    </PromptRefContext>
  );
}

it('has the keyboard after a dialog that has sent the question, with the button that led there gone', async () => {
  const { container } = await renderInTheme(<Sources />);
  Modal.setAppElement(container);
  await button('Attach').click();
  await expect.element(page.getByRole('dialog')).toBeVisible();
  await userEvent.keyboard('{Escape}');
  await expect.element(field).toHaveFocus();
  // Undoes the setting from above, which would otherwise outlast this test and its container.
  Modal.setAppElement(null);
});
