import { Keycap } from '#ui/design/keycap/keycap.tsx';

/** A shortcut as it is stored: "Control+Alt+Space" shows as the keys Ctrl, Alt and Space. */
export function KeyCombination({ accelerator }: { accelerator: string }) {
  const keys = accelerator
    .split('+')
    .map((key) => (/^(CommandOrControl|Control)$/.test(key) ? 'Ctrl' : key));
  return (
    <Keycap size="xsmall" variant="opacity" keys={keys} withAccessibleLabel={keys.join(' ')} />
  );
}
