import { KeyboardBindings } from '../keys/keybinding-registry.tsx';

const none: readonly [] = [];

/** Keeps the editor's shortcuts from working under a dialog. */
export function DialogKeys({ name }: { name: string }) {
  return <KeyboardBindings name={name} keyboardBindings={none} scope />;
}
