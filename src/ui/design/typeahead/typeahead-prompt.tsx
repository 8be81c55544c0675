/*
 * Fills the room of the results while there are no rows to show: the container puts its spinner
 * into this box while loading, and the empty variant puts a search icon and a text there. Neither
 * part reads the typeahead's context or registers a menu row.
 */
import type { ComponentPropsWithRef, ReactNode } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { Search } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { Text } from '../text/text.tsx';
import * as styles from './typeahead.css.ts';

/** Stands where the results will be. */
export function TypeaheadPrompt({ className, ...others }: ComponentPropsWithRef<'div'>) {
  return (
    <div {...others} className={joinClasses('tvm-Typeahead-prompt', styles.prompt, className)} />
  );
}
TypeaheadPrompt.displayName = 'Prompt';

/** Tells what can be searched, before the user has written anything. */
export function TypeaheadEmptyPrompt({ placeholderText }: { placeholderText: ReactNode }) {
  return (
    <TypeaheadPrompt>
      <UIIcon src={Search} size="large" />
      <Text color="subtle">{placeholderText}</Text>
    </TypeaheadPrompt>
  );
}
TypeaheadEmptyPrompt.displayName = 'EmptyPrompt';
