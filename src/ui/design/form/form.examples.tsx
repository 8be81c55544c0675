/*
 * Shows the form parts as a gallery draws them, one entry for each key of the record. The entries
 * take no props and keep no state, so they look the same each time. They all land in one page
 * together with those of other files, which is why ids here carry a prefix.
 */
import { Avatar } from '../avatar/avatar.tsx';
import { Button } from '../button/button.tsx';
import { Checkbox } from '../checkbox/checkbox.tsx';
import type { Examples } from '../gallery/examples.ts';
import { Info } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { TextInput } from '../text-field/text-input.tsx';
import { FormHelperText } from './form-helper-text.tsx';
import { FormLabel } from './form-label.tsx';
import { FormRow } from './form-row.tsx';
import { LabelGroup } from './label-group.tsx';

export const examples: Examples = {
  // The outer row splits 440 pixels into two fields of (440 - 16) / 2 = 212. The text fields are
  // tied to their labels by id, whereas the check box needs none because it stands inside its
  // label.
  Form: () => (
    <div style={{ width: 440 }}>
      <FormRow split>
        <FormRow variant="field">
          <FormLabel htmlFor="example-name">Name</FormLabel>
          <Field id="example-name" />
        </FormRow>
        <FormRow variant="field">
          <FormLabel htmlFor="example-team" subtext="optional">
            Team
          </FormLabel>
          <Field id="example-team" />
          <FormHelperText>
            <UIIcon src={Info} size="small" />
            Everybody in it can read the stack.
          </FormHelperText>
        </FormRow>
      </FormRow>
      <FormRow variant="control">
        <FormLabel variant="control" withControl={<Checkbox />} subtext="They get a message.">
          Tell the others
        </FormLabel>
      </FormRow>
      <FormRow variant="button" isFooter>
        <Button variant="opacity">Cancel</Button>
        <Button variant="primary">Save</Button>
      </FormRow>
    </div>
  ),
  FormHelperText: () => (
    <>
      <FormHelperText variant="warning">Soon full</FormHelperText>
      <FormHelperText variant="success">Saved</FormHelperText>
      <FormHelperText variant="alert">This name is taken</FormHelperText>
    </>
  ),
  // The avatar stays medium while the texts change size, which shows how they align; the last
  // group sets its texts side by side.
  LabelGroup: () => (
    <div style={{ display: 'grid', gap: 12 }}>
      {(['small', 'medium', 'large'] as const).map((size) => (
        <LabelGroup
          key={size}
          size={size}
          withText="Ada Quist"
          withSubtext="ada@example.com"
          withLeftAccessory={<Avatar size="medium">AQ</Avatar>}
        />
      ))}
      <LabelGroup direction="horizontal" withText="Ada Quist" withSubtext="ada@example.com" />
    </div>
  ),
};

/**
 * The id goes to the input and not to the container, since a label's htmlFor has to point at the
 * form element itself.
 */
function Field({ id }: { id: string }) {
  return (
    <TextInput.Container>
      <TextInput.Input id={id} />
    </TextInput.Container>
  );
}
