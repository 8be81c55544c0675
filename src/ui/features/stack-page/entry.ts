/** What other features take from the page of a stack. */

export { EmojiPicker } from './emoji/emoji-picker.ts';
