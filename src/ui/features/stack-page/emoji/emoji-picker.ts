import { latePart } from '#ui/page/late-part.tsx';
import type { StackEmojiPickerProps } from './stack-emoji-picker.tsx';

/** What is chosen to take a sign back. */
export const noSign = 'tvm.StacksFill';

/** The names of all emoji are large: they come when somebody wants to choose one. */
export const EmojiPicker = latePart<StackEmojiPickerProps>(
  async () => (await import('./stack-emoji-picker.tsx')).StackEmojiPicker,
);
