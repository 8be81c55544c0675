/*
 * Shows the stepper in the gallery with three steps, of which the middle one has a pane beside it.
 */
import { Button } from '../button/button.tsx';
import type { Examples } from '../gallery/examples.ts';
import { Box } from '../layout/box.tsx';
import { Text } from '../text/text.tsx';
import { type Step, Stepper } from './stepper.tsx';

/**
 * The buttons have no click handler of their own: the stepper adds one that follows `type`. So the
 * same objects can serve several steps.
 */
const back = { type: 'prev', element: <Button variant="opacity">Back</Button> } as const;
const next = { type: 'next', element: <Button variant="primary">Next</Button> } as const;
const done = { type: 'complete', element: <Button variant="primary">Done</Button> } as const;

/**
 * The first step has no way back and the last ends with `complete`. With `2:1` and the actions on
 * the left, the step has two parts of the width and the content one.
 */
const steps: Step[] = [
  { body: <Text>Choose the folders to search.</Text>, actions: [next] },
  {
    body: <Text>Set the shortcut.</Text>,
    actions: [back, next],
    split: {
      actionSide: 'left',
      content: <Box backgroundColor="Background Subtle" height="100%" />,
      ratio: '2:1',
    },
  },
  { body: <Text>That’s all.</Text>, actions: [back, done] },
];

export const examples: Examples = {
  Stepper: () => (
    <div style={{ width: 480 }}>
      <Stepper steps={steps} paddingLeft="0" paddingTop="8" paddingBottom="8" />
    </div>
  ),
};
