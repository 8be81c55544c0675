/** What other features take from the page of a stack. */

export { EmojiPicker, noSign } from './emoji/emoji-picker.ts';
