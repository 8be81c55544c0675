import type { Rectangle, WindowOptions } from '../host.ts';
import type { PageBridgeHost } from '../page-bridge.ts';

/**
 * A panel is frameless, above the others, in no task bar and not in `HostWindows.all()`. Talk to it
 * by `page.send` and `page.receive`, keep it for the next time, and hide it when it loses the focus.
 */
export interface PanelOptions extends Pick<WindowOptions, 'title' | 'backgroundColor'> {
  /** How the window manager treats it; a menu appears without its animations. */
  kind: 'menu' | 'dialog';
  bounds: Rectangle;
  /** What stands in the page's body. */
  body: string;
  css: string;
  /**
   * Runs in the page once its body is there. Only its text gets there, so it can use nothing from
   * outside itself but types.
   */
  script: (host: PageBridgeHost) => void;
}
