/*
 * Fills two gallery entries with sample fields, single-line inputs in one and growing text areas
 * in the other, both laid out on the same grid of three 200 px columns. The inputs go through a
 * local helper that builds frame, icon and input from the container's properties.
 */
import type { Examples } from '../gallery/examples.ts';
import { Info } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { TextArea } from './text-area.tsx';
import { TextInput, type TextInputContainerProps } from './text-input.tsx';

const columns = {
  display: 'grid',
  gridTemplateColumns: 'repeat(3, 200px)',
  alignItems: 'start',
  gap: 12,
};

export const examples: Examples = {
  'Text input': () => (
    <div style={columns}>
      <Input size="small" />
      <Input />
      <Input size="large" />
      <Input isInvalid />
      <Input disabled />
      <Input isTransparent />
    </div>
  ),
  'Text area': () => (
    <div style={columns}>
      <TextArea aria-label="Note" placeholder="A note" />
      <TextArea
        aria-label="Note"
        defaultValue={'One line\nand another\nand one more'}
        maxRows={2}
      />
      <TextArea aria-label="Note" placeholder="A longer note" rows={3} isInvalid />
      <TextArea aria-label="Note" defaultValue="Nothing to change" disabled />
    </div>
  ),
};

/**
 * The properties are spread on the frame alone, which only changes its look. The invalid and
 * disabled states are therefore handed to the input a second time, or it would stay editable
 * inside a disabled frame.
 */
function Input(props: TextInputContainerProps) {
  return (
    <TextInput.Container {...props}>
      <TextInput.Accessory position="start">
        <UIIcon src={Info} size="small" />
      </TextInput.Accessory>
      <TextInput.Input
        aria-label="Name"
        aria-invalid={props.isInvalid}
        placeholder="Name of the stack"
        disabled={props.disabled}
      />
    </TextInput.Container>
  );
}
