import type { Host, HostWindow } from '#host/host.ts';
import { loggable } from '#runtime/logging/loggable.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { Settings } from '#services/settings/contract.ts';

/** Value of the setting: 0 for light, 1 for dark, 2 for what the desktop has. */
export type Appearance = Settings['enableDarkMode'];

type TitleBarOverlay = Parameters<HostWindow['setTitleBarOverlay']>[0];

const log = tagged('windows/theme');

/** Sources of the host's theme, by the number that the setting has. */
const sources = ['light', 'dark', 'system'] as const;

const colors = {
  dark: { background: '#242321', overlay: { color: '#242321', symbolColor: '#f7f5f2' } },
  light: { background: '#f5f7f2', overlay: { color: '#F5F7F2', symbolColor: '#1e1919' } },
};

/** Dark or light, for pages and for what the desktop draws around them. */
export class ThemeManager {
  readonly #host: Host;
  currentTheme: Appearance;

  constructor(host: Host, theme: Appearance) {
    this.#host = host;
    this.currentTheme = theme;
  }

  /** Windows have to be told, each by `applyThemeToWindow`. */
  setTheme(theme: Appearance): void {
    this.currentTheme = theme;
  }

  applyThemeToWindow(window: HostWindow): void {
    const { background, overlay } = this.#colors();
    if (this.#host.app.platform === 'win32') this.safeSetTitleBarOverlay(window, overlay);
    window.setBackgroundColor(background);
  }

  /** What a new window shows until its page has drawn. */
  get backgroundColor(): string {
    return this.#colors().background;
  }

  safeSetTitleBarOverlay(window: HostWindow, overlay: TitleBarOverlay): void {
    try {
      window.setTitleBarOverlay(overlay);
    } catch (error) {
      log.debug(
        "Failed to set title bar overlay (this is expected when the titlebar overlay isn't enabled for the current window)",
        JSON.stringify(loggable(error), null, 2),
      );
    }
  }

  #colors() {
    const { theme } = this.#host;
    theme.source = sources[this.currentTheme] ?? 'light';
    return theme.isDark ? colors.dark : colors.light;
  }
}
