import { autoUpdate, flip, offset, shift, useFloating, useMergeRefs } from '@floating-ui/react';
import { useLexicalComposerContext } from '@lexical/react/LexicalComposerContext';
import { createDOMRange } from '@lexical/selection';
import { $getSelection, $isRangeSelection, type LexicalEditor } from 'lexical';
import { type ReactNode, type Ref, useEffect, useLayoutEffect, useState } from 'react';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { floatingElevation, Layer } from '#ui/design/layout/layer.tsx';
import { useInverseClass } from '#ui/design/theme/use-inverse-class.ts';
import * as styles from './toolbars.css.ts';

interface BarAtSelectionProps {
  ref: Ref<HTMLDivElement>;
  /** When it changes, the bar moves. */
  selectedText: string;
  children: ReactNode;
}

/** Right below the selected text, or above it where there is no room, as soon as the mouse lets go. */
export function BarAtSelection({ ref, selectedText, children }: BarAtSelectionProps) {
  const [editor] = useLexicalComposerContext();
  const inverseClass = useInverseClass(true);
  const isPressed = useIsPointerPressed(editor);
  const { refs, floatingStyles, update } = useFloating({
    strategy: 'fixed',
    placement: 'bottom-start',
    // At the window's edge it moves no further than it must: what is left of the draft stays in sight.
    middleware: [offset(6), flip({ crossAxis: false }), shift({ padding: 8 })],
    whileElementsMounted: autoUpdate,
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: the same words may be selected elsewhere
  useLayoutEffect(() => {
    refs.setPositionReference({
      getBoundingClientRect: () => findSelectionBox(editor) ?? new DOMRect(),
      contextElement: editor.getRootElement() ?? undefined,
    });
    update();
  }, [editor, refs, update, selectedText]);
  const mergedRef = useMergeRefs([ref, refs.setFloating]);
  if (isPressed) return null;
  return (
    <Layer _elevateByZ={floatingElevation}>
      <div ref={mergedRef} style={floatingStyles}>
        <div role="toolbar" className={joinClasses(inverseClass, styles.floatingBar)}>
          {children}
        </div>
      </div>
    </Layer>
  );
}

/** Of the first line, so that the bar stands where the text begins, down to the end of the last one. */
function findSelectionBox(editor: LexicalEditor): DOMRect | undefined {
  const range = editor.getEditorState().read(() => {
    const selection = $getSelection();
    if (!$isRangeSelection(selection)) return null;
    const [start, end] = selection.isBackward()
      ? [selection.focus, selection.anchor]
      : [selection.anchor, selection.focus];
    return createDOMRange(editor, start.getNode(), start.offset, end.getNode(), end.offset);
  });
  if (!range) return undefined;
  const [first] = range.getClientRects();
  const whole = range.getBoundingClientRect();
  return new DOMRect(first?.left ?? whole.left, whole.top, whole.width, whole.height);
}

function useIsPointerPressed(editor: LexicalEditor): boolean {
  const [isPressed, setIsPressed] = useState(false);
  useEffect(() => {
    const press = () => setIsPressed(true);
    const release = () => setIsPressed(false);
    const unregister = editor.registerRootListener((root, before) => {
      before?.removeEventListener('pointerdown', press);
      root?.addEventListener('pointerdown', press);
    });
    document.addEventListener('pointerup', release);
    document.addEventListener('pointercancel', release);
    return () => {
      unregister();
      document.removeEventListener('pointerup', release);
      document.removeEventListener('pointercancel', release);
    };
  }, [editor]);
  return isPressed;
}
