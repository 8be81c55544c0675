/*
 * Shows the segmented control with texts, in the inverse mode and with icons. The text examples
 * share `Views`, which holds the choice in state; the icons stand with a fixed value.
 */
import { useState } from 'react';
import type { Examples } from '../gallery/examples.ts';
import { Check, Info } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { SegmentedControl } from './segmented-control.tsx';
import type { SegmentValue } from './segmented-control-context.ts';

export const examples: Examples = {
  Text: () => <Views />,
  Inverse: () => <Views inverse />,
  // Icons have no text to be read aloud, so each option carries an `aria-label` besides that of
  // the control.
  Icons: () => (
    <SegmentedControl selectedValue="done" aria-label="Show">
      <SegmentedControl.Option value="done" variant="icon" aria-label="Done">
        <UIIcon src={Check} size="small" />
      </SegmentedControl.Option>
      <SegmentedControl.Option value="notes" variant="icon" aria-label="Notes">
        <UIIcon src={Info} size="small" />
      </SegmentedControl.Option>
    </SegmentedControl>
  ),
};

function Views({ inverse = false }: { inverse?: boolean }) {
  // The type is given because 'day' alone would make the state a `string`, and its setter wouldn't
  // fit `onSelection`, which may pass numbers as well.
  const [view, setView] = useState<SegmentValue>('day');
  return (
    <SegmentedControl
      inverse={inverse}
      selectedValue={view}
      onSelection={setView}
      aria-label="Length of the view"
    >
      <SegmentedControl.Option value="day">Day</SegmentedControl.Option>
      <SegmentedControl.Option value="week">Week</SegmentedControl.Option>
      <SegmentedControl.Option value="month">Whole month</SegmentedControl.Option>
    </SegmentedControl>
  );
}
