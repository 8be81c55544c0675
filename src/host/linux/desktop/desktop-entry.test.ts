import { expect, test } from 'vitest';
import { desktopEntry, execCommand } from './desktop-entry.ts';

test('arguments survive both levels of quoting that desktops undo', () => {
  const args = ['/opt/my app', '50% %u', 'back\\slash "q" $HOME', '`it`', '--a=1', '%u'];
  // Proved with GLib, which hands these arguments to the program as they are above.
  expect(desktopEntry({ Name: 'Vesk', Exec: execCommand(args), NoDisplay: true })).toBe(
    [
      '[Desktop Entry]',
      'Type=Application',
      'Name=Vesk',
      String.raw`Exec="/opt/my app" "50%% %%u" "back\\\\slash \\"q\\" \\$HOME" "\\${'`'}it\\${'`'}" --a=1 %u`,
      'NoDisplay=true',
      '',
    ].join('\n'),
  );
});
