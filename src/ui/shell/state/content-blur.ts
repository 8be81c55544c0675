import { atomWithStorage } from 'jotai/utils';

/**
 * The user's chats and stacks are blurred, so that others can look at the screen. Stays until it is taken
 * back.
 */
export const contentBlurActiveAtom = atomWithStorage('contentBlurActive', false, undefined, {
  getOnInit: true,
});
