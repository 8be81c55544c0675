/*
 * Shows a `RadioGroup` with a subtext, a disabled option and a choice from the start.
 */
import { useState } from 'react';
import type { Examples } from '../gallery/examples.ts';
import { RadioGroup } from './radio-group.tsx';

export const examples: Examples = {
  RadioGroup: () => <Theme />,
};

/**
 * A component of its own, since the group keeps no choice and needs an owner with state.
 */
function Theme() {
  const [theme, setTheme] = useState('system');
  return (
    <RadioGroup
      withLegend="Theme"
      value={theme}
      onChange={setTheme}
      options={[
        { value: 'system', label: 'System', subtext: 'Changes with your desktop' },
        { value: 'light', label: 'Light' },
        { value: 'dark', label: 'Dark' },
        { value: 'paper', label: 'Paper', disabled: true },
      ]}
    />
  );
}
