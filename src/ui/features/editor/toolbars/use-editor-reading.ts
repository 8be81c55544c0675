import { useLexicalComposerContext } from '@lexical/react/LexicalComposerContext';
import { mergeRegister } from '@lexical/utils';
import { deepEqual } from 'fast-equals';
import { COMMAND_PRIORITY_LOW, SELECTION_CHANGE_COMMAND } from 'lexical';
import { startTransition, useEffect, useState } from 'react';

/**
 * What toolbars have to know of the text and its selection, anew with each change.
 *
 * @param $read while it gives undefined, all is as it was.
 * @param initial as the function, the same one each time.
 */
export function useEditorReading<Value>($read: () => Value | undefined, initial: Value): Value {
  const [editor] = useLexicalComposerContext();
  const [value, setValue] = useState(initial);
  useEffect(() => {
    let known = initial;
    const read = () => {
      const next = editor.getEditorState().read($read);
      if (next !== undefined && !deepEqual(known, next)) {
        known = next;
        // Buttons follow the text, which shows first.
        startTransition(() => setValue(next));
      }
      return false;
    };
    read();
    return mergeRegister(
      editor.registerUpdateListener(read),
      editor.registerCommand(SELECTION_CHANGE_COMMAND, read, COMMAND_PRIORITY_LOW),
    );
  }, [editor, $read, initial]);
  return value;
}
