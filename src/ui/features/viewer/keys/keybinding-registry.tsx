import { createContext, type ReactNode, useContext, useEffect, useState } from 'react';
import { requireValue } from '#runtime/present-values.ts';
import type { KeyBinding } from './key-binding.ts';
import { KeyRegistry } from './key-registry.ts';

const RegistryContext = createContext<KeyRegistry | undefined>(undefined);

export interface KeybindingRegistryProps {
  /** Only the keys of what has registered exclusively then work. */
  disableBindings: boolean;
  children: ReactNode;
}

/** Gives each key press in the window to the shortcut that it's for. */
export function KeybindingRegistry({ disableBindings, children }: KeybindingRegistryProps) {
  const [registry] = useState(() => new KeyRegistry());
  useEffect(() => {
    const dispatch = (event: KeyboardEvent) => {
      if (event.defaultPrevented || isForTarget(event.target)) return;
      const binding = registry.find(event, !disableBindings);
      if (binding?.callback(event)) event.preventDefault();
    };
    window.addEventListener('keydown', dispatch);
    return () => window.removeEventListener('keydown', dispatch);
  }, [registry, disableBindings]);
  return <RegistryContext value={registry}>{children}</RegistryContext>;
}

export interface KeyboardBindingsProps {
  /** Unique in the viewer. */
  name: string;
  keyboardBindings: readonly KeyBinding[];
  /** While it's there, only its own shortcuts work. */
  scope?: boolean;
}

/** Has its shortcuts while it's mounted. Draws nothing. */
export function KeyboardBindings({ name, keyboardBindings, scope = false }: KeyboardBindingsProps) {
  const registry = requireValue(useContext(RegistryContext), 'keybindingRegistry');
  useEffect(
    () => registry.register(name, keyboardBindings, scope),
    [registry, name, keyboardBindings, scope],
  );
  return null;
}

/** Whoever writes, or walks through a menu, doesn't mean the preview. */
function isForTarget(target: EventTarget | null): boolean {
  if (!(target instanceof Element)) return false;
  const editable = target.getAttribute('contenteditable');
  if (editable !== null && editable.toLowerCase() !== 'false') return true;
  const isField = target.matches('input:not([type=submit], [type=button]), select, textarea');
  return isField || target.matches('nav, [role=menu], [role=menuitem]');
}
