import type { AtomValues } from './atom-properties.ts';

/** Whether the rule of a value is there from the start. */
export function isUsual(property: string, value: string): boolean {
  return usualValues[property]?.includes(value) ?? true;
}

const paddings = [
  ...(['0', '2', '8', '12', '16', '20', '24', '100'] as const),
  ...(['Micro XSmall', 'Micro Small', 'Micro Medium', 'Macro Large'] as const),
];
const lengths = ['0', '100%', 'fit-content'] as const;

/**
 * Of properties with many values those that pages ask for. The rules of the others come with the first element
 * that has one (`further-atoms.css.ts`), which may stand without them for a moment: what a page takes belongs here.
 */
const usualValues: Readonly<Record<string, readonly string[]>> = {
  paddingTop: paddings,
  paddingBottom: paddings,
  paddingLeft: paddings,
  paddingRight: paddings,
  columnGap: [],
  rowGap: [],
  marginTop: [],
  marginBottom: [],
  marginLeft: [],
  marginRight: [],
  height: [...lengths, '100vh'],
  minHeight: lengths,
  maxHeight: lengths,
  width: lengths,
  minWidth: lengths,
  maxWidth: lengths,
  // Comes with the colours of borders, which win over it.
  borderTop: [],
  borderRight: [],
  borderBottom: [],
  borderLeft: [],
  color: ['Text Base', 'Text Subtle', 'Primary Base'],
  backgroundColor: [
    'transparent',
    'Background Base',
    'Background Subtle',
    'Primary Surface',
    'Opacity Surface',
    'Opacity Surface - State 2',
  ],
  borderColor: ['Accent Blue'],
} satisfies { [Name in keyof AtomValues]?: readonly AtomValues[Name][] };
