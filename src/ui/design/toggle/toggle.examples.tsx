/*
 * Shows the toggle in form rows, switched on, off, and on but disabled. The toggles keep their own
 * state, so they can be tried without a handler; each label is also the row's key and must be
 * unique.
 */
import { FormLabel } from '../form/form-label.tsx';
import { FormRow } from '../form/form-row.tsx';
import type { Examples } from '../gallery/examples.ts';
import { Toggle } from './toggle.tsx';

export const examples: Examples = {
  Toggle: () => (
    <>
      {(
        [
          ['Notify me about mentions', { defaultChecked: true }],
          ['Play a sound', {}],
          ['Decided by your team', { defaultChecked: true, disabled: true }],
        ] as const
      ).map(([label, props]) => (
        <FormRow key={label} variant="control">
          <FormLabel variant="control" withControl={<Toggle {...props} />}>
            {label}
          </FormLabel>
        </FormRow>
      ))}
    </>
  ),
};
