/*
 * Shows one long sentence cut at the end, in the middle and at the start of a line, and then
 * clamped to two lines.
 */
import type { Examples } from '../gallery/examples.ts';
import { Column } from '../layout/column.tsx';
import { Text } from '../text/text.tsx';
import { Truncate } from './truncate.tsx';

const sentence = 'Launch plan for the third quarter, with budget, owners and open questions.pdf';

/**
 * Location 1 leaves the cut to the style sheet, while 0.5 and 0 measure the text. Only the single
 * lines have a tooltip.
 */
export const examples: Examples = {
  'One line': () => (
    <Column gap="8">
      {[1, 0.5, 0].map((location) => (
        <Text key={location} tagName="div" size="small">
          <Truncate
            location={location}
            maxWidth={260}
            tooltipControlProps={{ placement: 'bottom' }}
          >
            {sentence}
          </Truncate>
        </Text>
      ))}
    </Column>
  ),
  'Two lines': () => (
    <Text tagName="div" size="small">
      <Truncate lines={2} maxWidth={180}>
        {sentence}
      </Truncate>
    </Text>
  ),
};
