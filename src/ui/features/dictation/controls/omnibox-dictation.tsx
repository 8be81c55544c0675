import type { Omnibox } from '#ui/features/omnibox/entry.ts';
import { DictationControl, type DictationControlProps } from './dictation-control.tsx';

export interface OmniboxDictationProps
  extends Pick<DictationControlProps, 'isCompact' | 'onActiveChange'> {
  omnibox: Omnibox;
}

/** The microphone of an omnibox. */
export function OmniboxDictation({ omnibox, ...others }: OmniboxDictationProps) {
  return (
    <DictationControl
      {...others}
      inputRef={omnibox.inputRef}
      text={omnibox.typeahead.text}
      // Like an input method: nothing may be completed behind what was said.
      setText={(text) => omnibox.changeText(text, true)}
      onInserted={omnibox.markNewWords}
    />
  );
}
