/*
 * Gallery samples of single keys, of combinations drawn in one cap and of a group of caps. In the
 * first sample each name serves as the sign to look up, the React key and the text read aloud.
 */
import type { Examples } from '../gallery/examples.ts';
import { Cluster } from '../layout/cluster.tsx';
import { Keycap } from './keycap.tsx';

/**
 * The spelling has to match the table of signs exactly, or the name is drawn as plain text. The
 * name "apple" is absent, as its sign shows only on the system that has that key.
 */
const names = [
  'shift',
  'return',
  'command',
  'option',
  'delete',
  'tab',
  'escape',
  'arrowDown',
  'arrowLeft',
  'arrowRight',
  'arrowUp',
  'control',
  'windows',
];

/**
 * The combined caps show both ways of joining: "Ctrl" is longer than one character, so a full
 * space follows it, while "command" becomes a single sign and is set apart from K by a thin space.
 */
export const examples: Examples = {
  Signs: () => (
    <Cluster gap="4">
      {names.map((name) => (
        <Keycap key={name} symbol={name} variant="filled" withAccessibleLabel={name} />
      ))}
    </Cluster>
  ),
  'Sizes and variants': () => (
    <Cluster gap="8">
      {(['small', 'medium', 'large', 'xlarge'] as const).map((size) => (
        <Keycap key={size} size={size} symbol="K" variant="outline" />
      ))}
      <Keycap symbol="return" variant="opacity" withPrefix="Open" withAccessibleLabel="Return" />
    </Cluster>
  ),
  'A combination in one cap': () => (
    <Cluster gap="8">
      <Keycap
        size="xsmall"
        keys={['Ctrl', 'K']}
        variant="opacity"
        withAccessibleLabel="Control K"
      />
      <Keycap size="xsmall" keys={['command', 'K']} variant="outline" />
      <Keycap size="xsmall" symbol="return" variant="opacity" withAccessibleLabel="Return" />
    </Cluster>
  ),
  // Read aloud as "Control and Shift and K". The text between the keys brings its own spaces,
  // since the group adds none.
  KeycapGroup: () => (
    <Keycap.Group
      size="small"
      variant="opacity"
      withAccessibleAdjacentLabel=" and "
      keycaps={[
        { symbol: 'Ctrl', withAccessibleLabel: 'Control' },
        { symbol: 'shift', withAccessibleLabel: 'Shift' },
        { symbol: 'K', withAccessibleLabel: 'K' },
      ]}
    />
  ),
};
