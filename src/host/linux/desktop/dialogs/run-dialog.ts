import { merge, Subscription } from 'rxjs';
import type { HostWindow, Rectangle, Size } from '../../../host.ts';
import type { PanelOptions } from '../../../windows/panel.ts';
import type { DesktopDisplay } from '../../desktop-services-contract.ts';

export interface DialogPage extends Pick<PanelOptions, 'body' | 'css' | 'script'> {
  size: Size;
}

/** What dialogs need of the desktop. */
export interface DialogSurroundings {
  display: DesktopDisplay;
  /** The free part of the display that the window is on; without one, of that which the user is at. */
  workArea(window?: Rectangle): Promise<Rectangle>;
}

/** A dialog's page answers on the channel "dialog"; the last answer is its result. */
export type DialogMessage =
  /** How high its contents are. */
  | { kind: 'height'; height: number }
  | { kind: 'done'; result: unknown }
  /** Whatever else the dialog's page wants to know. */
  | { kind: 'question'; question: unknown };

/**
 * Shows a page of the host's own until the user has answered. Resolves to undefined when they close
 * it. The window that it belongs to takes no input meanwhile.
 */
export async function runDialog(
  surroundings: DialogSurroundings,
  page: DialogPage,
  options: {
    /** For screen readers and lists of windows; the page shows what it wants of it. */
    title: string;
    /** Told to the page when it is there. */
    contents: unknown;
    owner?: HostWindow;
    answer?: (question: unknown) => Promise<unknown>;
  },
): Promise<unknown> {
  const { display } = surroundings;
  const { size, ...contents } = page;
  const owner = options.owner?.isVisible() ? options.owner : undefined;
  const area = await surroundings.workArea(owner?.getBounds());
  const place = (wanted: Size) => fitInto(area, owner?.getBounds() ?? area, wanted);
  const panel = await display.createPanel({
    ...contents,
    css: `:root { --largest-width: ${area.width}px; --largest-height: ${area.height}px; }\n${contents.css}`,
    title: options.title,
    kind: 'dialog',
    bounds: place(size),
  });
  const whileOpen = new Subscription();
  try {
    const { promise, resolve, reject } = Promise.withResolvers<unknown>();
    const receive = async (message: DialogMessage) => {
      if (message.kind === 'done') resolve(message.result);
      else if (message.kind === 'question') {
        panel.page.send('dialog', await options.answer?.(message.question));
      } else {
        panel.setBounds(place({ ...size, height: message.height }));
        await panel.show();
      }
    };
    whileOpen.add(
      panel.page
        .receive('dialog')
        .subscribe(([message]) => void receive(message as DialogMessage).catch(reject)),
    );
    const closed$ = merge(panel.close$, panel.closed$, ...(owner ? [owner.closed$] : []));
    whileOpen.add(closed$.subscribe(() => resolve(undefined)));
    if (owner) {
      // The window that it belongs to can't take the focus from it; those of others can.
      const holdFocus = async () => {
        const { focus } = await display.connection.call('GetInputFocus');
        if (focus === display.nativeId(owner)) await panel.focus();
      };
      whileOpen.add(panel.blur$.subscribe(() => void holdFocus().catch(() => undefined)));
    }
    panel.page.send('dialog', options.contents);
    return await promise;
  } finally {
    whileOpen.unsubscribe();
    await panel.hide();
    panel.destroy();
  }
}

/**
 * A little above the middle, where the eye expects it. With very large text a screen may have less room than that:
 * the buttons would lie outside.
 */
function fitInto(area: Rectangle, around: Rectangle, wanted: Size): Rectangle {
  const width = Math.min(wanted.width, area.width);
  const height = Math.min(wanted.height, area.height);
  const x = Math.round(around.x + (around.width - width) / 2);
  const y = Math.round(around.y + Math.max(0, around.height - height) * 0.4);
  return {
    x: Math.max(area.x, Math.min(x, area.x + area.width - width)),
    y: Math.max(area.y, Math.min(y, area.y + area.height - height)),
    width,
    height,
  };
}
