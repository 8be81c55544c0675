import { Keycap } from '#ui/design/keycap/keycap.tsx';

/** A shortcut as it is stored: "Control+Alt+Space" shows as the keys Ctrl, Alt and Space. */
export function KeyCombination({ accelerator }: { accelerator: string }) {
  return (
    <Keycap
      size="xsmall"
      variant="opacity"
      keys={keysOf(accelerator)}
      withAccessibleLabel={describeKeys(accelerator)}
    />
  );
}

/** The keys of a shortcut in words, for those who can't see them. */
export function describeKeys(accelerator: string): string {
  return keysOf(accelerator).join(' ');
}

function keysOf(accelerator: string): string[] {
  return accelerator
    .split('+')
    .map((key) => (/^(CommandOrControl|Control)$/.test(key) ? 'Ctrl' : key));
}
