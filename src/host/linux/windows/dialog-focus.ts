import { type X11Connection, x11EventMasks } from '../x11/connection.ts';
import type { WindowAtoms } from './window-hints.ts';

/** How long the window manager may take to give the focus to another window. */
const changeTimeMs = 250;
/** Dialogs open others, and the focus may be with a window inside of them. */
const mostSteps = 10;

export interface DialogFocus {
  /** Whether a dialog that belongs to the window has the focus. It is followed from then on. */
  read(): Promise<boolean>;
  end(): void;
}

/**
 * Dialogs of the browser are windows of their own, of which it says nothing. They only name their owner, the
 * window that they were opened for, which hears no more of the focus once they have it.
 */
export function watchDialogFocus(
  connection: X11Connection,
  atoms: WindowAtoms,
  owner: number,
  told: {
    /** The user may have gone from the dialog to another window. */
    changed(): void;
    /** The window manager gives the focus to whomever it likes. */
    closed(): void;
  },
): DialogFocus {
  const { root } = connection;
  const { propertyChange, structureNotify } = x11EventMasks;
  let timer: NodeJS.Timeout | undefined;
  let endings: (() => void)[] = [];
  const end = () => {
    clearTimeout(timer);
    for (const ending of endings) ending();
    endings = [];
  };

  async function findDialog(focused: number): Promise<number | undefined> {
    let window = focused;
    for (let step = 0; step < mostSteps && window !== root; step += 1) {
      const [opener] = await connection.getNumbers(window, atoms.WM_TRANSIENT_FOR);
      if (opener === owner) return window;
      window = opener || (await connection.call('QueryTree', window)).parent;
    }
    return undefined;
  }

  function follow(dialog: number) {
    endings.push(
      connection.listen(root, propertyChange, ({ atom }) => {
        if (atom !== atoms._NET_ACTIVE_WINDOW) return;
        clearTimeout(timer);
        timer = setTimeout(told.changed, changeTimeMs);
      }),
      connection.listen(dialog, structureNotify, ({ name }) => {
        if (name !== 'UnmapNotify' && name !== 'DestroyNotify') return;
        end();
        told.closed();
      }),
    );
  }

  return {
    async read() {
      const dialog = await connection
        .call('GetInputFocus')
        .then(({ focus }) => findDialog(focus))
        // It has gone meanwhile, or nobody has the focus.
        .catch(() => undefined);
      end();
      if (dialog !== undefined) follow(dialog);
      return dialog !== undefined;
    },
    end,
  };
}
