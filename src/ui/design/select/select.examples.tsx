/*
 * Shows the select for the gallery in three groups: sizes with the inverse look, states, and the
 * native form. Each entry draws the same few options through one helper and varies only the props.
 */
import type { Examples } from '../gallery/examples.ts';
import { Info } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { Select, type SelectProps } from './select.tsx';

/**
 * Four columns of 160 with three gaps of 12 take 676 pixels, so the four selects of the first
 * group stand in one row.
 */
const columns = { display: 'grid', gridTemplateColumns: 'repeat(4, 160px)', gap: 12 };

/**
 * Each id is used once, because the ids of a select's list and options begin with it.
 */
export const examples: Examples = {
  Select: () => (
    <div style={columns}>
      <Example id="select-small" size="small" defaultValue="week" />
      <Example id="select-medium" defaultValue="day" />
      <Example id="select-large" size="large" placeholder="How often" />
      <Example id="select-inverse" inverse defaultValue="day" />
    </div>
  ),
  States: () => (
    <div style={columns}>
      <Example id="select-placeholder" placeholder="How often" />
      <Example id="select-invalid" isInvalid defaultValue="day" />
      <Example id="select-disabled" disabled defaultValue="day" />
    </div>
  ),
  Native: () => (
    <div style={columns}>
      <Example id="select-native" isNative defaultValue="day" />
      <Example id="select-native-placeholder" isNative placeholder="How often" />
    </div>
  ),
};

function Example(props: Omit<SelectProps, 'children'>) {
  // The native form has no place for an accessory, so none is made for it.
  const accessory = props.isNative ? undefined : <UIIcon src={Info} size="small" />;
  return (
    <Select aria-label="Frequency" {...props}>
      <Select.Option value="day" withAccessory={accessory}>
        Every day
      </Select.Option>
      <Select.Option value="week">Every week</Select.Option>
      <Select.OptionGroup label="Seldom">
        <Select.Option value="month">Every month</Select.Option>
        <Select.Option value="never" disabled>
          Never
        </Select.Option>
      </Select.OptionGroup>
    </Select>
  );
}
