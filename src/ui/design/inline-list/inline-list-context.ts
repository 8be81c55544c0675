import { createContext } from 'react';

export interface InlineListSettings {
  size: 'small' | 'medium';
  /** What stands between two items. */
  withDividers: 'bullet' | 'blank';
}

/** What a list says to its parts and to the lists in it. */
export const InlineListContext = createContext<InlineListSettings>({
  size: 'small',
  withDividers: 'bullet',
});
