/** Dictation: the user speaks, and the text lands in a field. */

export { DictationControl, type DictationControlProps } from './controls/dictation-control.tsx';
export { OmniboxDictation, type OmniboxDictationProps } from './controls/omnibox-dictation.tsx';
