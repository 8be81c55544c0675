/*
 * Shows the text appearing by words at the default pace, and by letters with 30 milliseconds from
 * one to the next.
 */
import type { Examples } from '../gallery/examples.ts';
import { Column } from '../layout/column.tsx';
import { TypewriterText } from './typewriter-text.tsx';

export const examples: Examples = {
  TypewriterText: () => (
    <Column gap="8">
      <div>
        <TypewriterText text="Good morning. Three people wait for an answer." />
      </div>
      <div>
        <TypewriterText text="Good morning, Mira" mode="character" speed={30} />
      </div>
    </Column>
  ),
};
