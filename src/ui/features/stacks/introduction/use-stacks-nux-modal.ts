import { atom, useAtom } from 'jotai';
import { useEffect } from 'react';
import { useNavigate } from 'react-router';
import { tagged } from '#runtime/logging/logger.ts';
import { sleep } from '#runtime/sleep.ts';
import { isTextField } from '#ui/design/element/is-text-field.ts';
import { openBodyClass } from '#ui/design/modal/open-modals.ts';
import { useStackRoutes } from '../page/stack-routes.ts';
import { noteStacksStep, readStacksOnboarding } from './stacks-onboarding.ts';

const log = tagged('stacks-introduction');

/** Milliseconds in which somebody whom a page has put into a text field begins to type. */
const timeToBeginTyping = 1500;

/** The same for all pages: a new stack may get its own page meanwhile. */
const isOpenAtom = atom(false);

export interface StacksNuxModalState {
  isNuxModalOpen: boolean;
  handleNuxModalClose: () => void;
  /** Closes the introduction and opens the list of stacks. */
  handleNuxModalExplore: () => void;
}

/**
 * Whether a page of stacks introduces them: on the first one that the user opens, once on all of their
 * devices. Whoever has begun to use the page isn't interrupted, but learns of stacks on the next one.
 */
export function useStacksNuxModal(onClosed?: () => void): StacksNuxModalState {
  const [isNuxModalOpen, setIsOpen] = useAtom(isOpenAtom);
  const navigate = useNavigate();
  const routes = useStackRoutes();

  useEffect(() => {
    const waiting = new AbortController();
    const { signal } = waiting;
    const stop = () => waiting.abort();
    addEventListener('keydown', stop, { capture: true, signal });
    addEventListener('pointerdown', stop, { capture: true, signal });
    void isDue().then(async (isDue) => {
      if (!isDue) return stop();
      const focused = document.activeElement;
      if (focused && isTextField(focused)) {
        await sleep(timeToBeginTyping);
      }
      if (signal.aborted || document.body.classList.contains(openBodyClass)) return;
      stop();
      setIsOpen(true);
      // At once: it wouldn't be the first time for somebody who quits now.
      noteStacksStep('seenNuxModal');
    });
    return stop;
  }, [setIsOpen]);

  return {
    isNuxModalOpen,
    handleNuxModalClose() {
      setIsOpen(false);
      onClosed?.();
    },
    handleNuxModalExplore() {
      setIsOpen(false);
      void navigate(routes.stacks());
    },
  };
}

async function isDue(): Promise<boolean> {
  try {
    const state = await readStacksOnboarding();
    // Whoever has filled a stack has met them.
    return state !== undefined && !state.seenNuxModal && !state.addedItem;
  } catch (error) {
    log.warnLocal('Nobody knows whether the user has met stacks', error);
    return false;
  }
}
