import { findBinding, type KeyBinding } from './key-binding.ts';

/**
 * The shortcuts of a viewer, by who has registered them. What takes the keyboard for itself, such as an
 * editor, registers exclusively: the others wait until it has gone.
 */
export class KeyRegistry {
  readonly #shared = new Map<string, readonly KeyBinding[]>();
  readonly #exclusive = new Map<string, readonly KeyBinding[]>();

  /** Gives what takes the bindings back. */
  register(name: string, bindings: readonly KeyBinding[], isExclusive = false): () => void {
    const scope = isExclusive ? this.#exclusive : this.#shared;
    if (scope.has(name)) throw new Error(`Keybindings for name ${name} registered twice`);
    scope.set(name, bindings);
    return () => scope.delete(name);
  }

  /** @param areSharedOn the host may want the keys for itself, but an editor has its own all the same */
  find(event: KeyboardEvent, areSharedOn: boolean): KeyBinding | undefined {
    const newest = [...this.#exclusive.values()].at(-1);
    if (newest) return findBinding(newest, event);
    return areSharedOn ? findBinding([...this.#shared.values()].flat(), event) : undefined;
  }
}
