import { type KeyboardEvent, type MouseEvent, type ReactNode, useRef, useState } from 'react';
import { inlineVars } from '#ui/design/tokens/map-style-props.ts';
import type { KeyHandlers } from '../keyboard/dispatch-keyboard-shortcut.ts';
import { handleResultKeys } from '../keyboard/handle-result-keys.ts';
import type { Keymaps } from '../keyboard/keymaps.ts';
import { type ResultAction, ResultActions } from './result-actions.tsx';
import * as styles from './row.css.ts';
import { hasSelectionIn } from './text-selection.ts';
import { useFirstView } from './use-first-view.ts';

export interface ResultRowProps {
  /** Of the result: what has the keyboard carries it as `data-result-id`. */
  id: string;
  icon: ReactNode;
  title: ReactNode;
  /** The app that it is from, for who can't see its icon. */
  source?: string;
  /** Stands after the title on its line. */
  titleAccessory?: ReactNode;
  /** Facts below the title. */
  metadata?: ReactNode;
  /** The passages that show why the thing was found. */
  body?: ReactNode;
  /** Stands below everything else, as wide as the texts. */
  footer?: ReactNode;
  /** Without it nothing in the row can be pressed but what it holds. */
  onLaunch?: ((method: 'click' | 'enter') => void) | undefined;
  actions?: readonly ResultAction[];
  /** Shows the actions although nobody points at the row. */
  isPeeking?: boolean;
  /** What the keys of a row do beside opening it. */
  keyHandlers?: KeyHandlers<keyof Keymaps['resultItem']>;
  /** Called when the row first comes into view. */
  onShown?: (() => void) | undefined;
  onMouseEnter?: (() => void) | undefined;
  /** The row fades in after this many milliseconds. When absent, it is there at once. */
  appearanceDelay?: number | undefined;
}

/** A found thing in a list: what it is, where it is from, why it is here, and what can be done. */
export function ResultRow({
  id,
  icon,
  title,
  source,
  titleAccessory,
  metadata,
  body,
  footer,
  onLaunch,
  actions = [],
  isPeeking = false,
  keyHandlers,
  onShown,
  onMouseEnter,
  appearanceDelay,
}: ResultRowProps) {
  const ref = useRef<HTMLElement>(null);
  const [isPointed, setIsPointed] = useState(false);
  const [hasFocus, setHasFocus] = useState(false);
  const isInteractive = onLaunch !== undefined;
  const isActive = isPointed || hasFocus || isPeeking;
  useFirstView(ref, onShown);

  function launchByClick({ target, detail }: MouseEvent) {
    const row = ref.current;
    // What floats beside the row belongs to it only for React.
    if (!(target instanceof Node) || !row?.contains(target)) return;
    // Somebody wants the text, not what it leads to.
    if (!hasSelectionIn(row)) onLaunch?.(detail === 0 ? 'enter' : 'click');
  }

  function handleKeys(event: KeyboardEvent<HTMLElement>) {
    if (hasSelectionIn(ref.current)) return;
    handleResultKeys(event, { launch: onLaunch && (() => onLaunch('enter')), ...keyHandlers });
  }

  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: the title is there for the keyboard
    <article
      ref={ref}
      className={styles.row({ isInteractive, isAppearing: appearanceDelay !== undefined })}
      style={inlineVars({ [styles.appearanceDelay]: `${appearanceDelay ?? 0}ms` })}
      onClick={isInteractive ? launchByClick : undefined}
      onMouseEnter={() => {
        setIsPointed(true);
        onMouseEnter?.();
      }}
      onMouseLeave={() => setIsPointed(false)}
      onFocus={() => setHasFocus(true)}
      onBlur={({ currentTarget, relatedTarget }) =>
        setHasFocus(currentTarget.contains(relatedTarget))
      }
    >
      {icon}
      <div className={styles.texts}>
        <div className={styles.titleLine}>
          {isInteractive ? (
            // biome-ignore lint/a11y/useSemanticElements: a link without an address, whose text can be selected
            <span
              role="link"
              tabIndex={0}
              data-result-id={id}
              aria-description={source}
              className={styles.title}
              onKeyDown={handleKeys}
            >
              {title}
            </span>
          ) : (
            <span className={styles.title}>{title}</span>
          )}
          {titleAccessory}
        </div>
        {metadata && <div className={styles.metadata}>{metadata}</div>}
        {body}
        {footer}
      </div>
      <ResultActions
        displayedActions={actions}
        isResultSelected={hasFocus}
        showResultActions={isActive}
        className={styles.floatingActions}
      />
    </article>
  );
}
