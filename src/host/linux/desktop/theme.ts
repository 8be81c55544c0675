/*
 * Combines the program's own choice of theme with the desktop's preference, which arrives over the
 * session bus. Until that preference is known the system counts as light, and a failing bus or
 * portal raises no error. Both inputs pass through one function that compares the outcome before
 * and after.
 */
import { Subject } from 'rxjs';
import type { HostTheme } from '../../host.ts';
import type { Bus } from './message-bus.ts';

const settings = {
  service: 'org.freedesktop.portal.Desktop',
  path: '/org/freedesktop/portal/desktop',
  interface: 'org.freedesktop.portal.Settings',
};
const colorScheme = ['org.freedesktop.appearance', 'color-scheme'] as const;
/** 0 is "no preference", 2 "light". */
const dark = 1;

/** Dark or light, as the desktop prefers it; light where it says nothing. */
export function createTheme(sessionBus: Promise<Bus | undefined>): HostTheme {
  const updated$ = new Subject<void>();
  let source: HostTheme['source'] = 'system';
  let isDesktopDark = false;
  const isDark = () => (source === 'system' ? isDesktopDark : source === 'dark');

  // Listeners hear of a new outcome, not of each new input: with the source at "dark", a desktop
  // that turns from light to dark sends nothing.
  function change(update: () => void) {
    const before = isDark();
    update();
    if (isDark() !== before) updated$.next();
  }

  const setDesktop = (value: unknown) =>
    change(() => {
      isDesktopDark = Number(value) === dark;
    });

  async function follow(bus: Bus | undefined) {
    if (!bus) return;
    // Listening starts before the first reading, so a change between the two is not missed.
    await bus.listen({ ...settings, member: 'SettingChanged' }, (namespace, key, value) => {
      if (namespace === colorScheme[0] && key === colorScheme[1]) setDesktop(value);
    });
    // The newer "ReadOne" is missing in older portals.
    const [value] = await bus.call({
      ...settings,
      member: 'Read',
      signature: 'ss',
      body: colorScheme,
    });
    setDesktop(value);
  }
  void sessionBus.then(follow).catch(() => undefined);

  return {
    get source() {
      return source;
    },
    set source(value) {
      change(() => {
        source = value;
      });
    },
    get isDark() {
      return isDark();
    },
    updated$: updated$.asObservable(),
  };
}
