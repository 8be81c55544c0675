import {
  type ComponentPropsWithRef,
  type DragEvent,
  type MouseEvent,
  type ReactNode,
  useRef,
  useState,
} from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { visuallyHidden } from '../element/visually-hidden.css.ts';
import type { Glyph } from '../icons/glyph.tsx';
import { PictogramIcon } from '../icons/pictogram-icon.tsx';
import { ProgressBar } from '../progress/progress-bar.tsx';
import { Text } from '../text/text.tsx';
import { usePrefersReducedMotion } from '../theme/use-prefers-reduced-motion.ts';
import * as styles from './dropzone.css.ts';

export interface DropzoneProps extends Omit<ComponentPropsWithRef<'div'>, 'children' | 'onDrop'> {
  label: string;
  /** Takes the place of the label while `isError`. */
  errorLabel?: string | undefined;
  pictogram: Glyph;
  isError?: boolean;
  isUploading?: boolean;
  /** Percent; without it, or at 0, the bar moves without telling how far it is. */
  uploadProgress?: number | undefined;
  uploadProgressLabel?: string | undefined;
  /** Open the file chooser. Not called after an error nor during an upload. */
  onClick?: ((event: MouseEvent<HTMLDivElement>) => void) | undefined;
  /** The event carries what was dropped. */
  onDrop: (event: DragEvent<HTMLDivElement>) => void;
  /** Names the button that opens the file chooser from the keyboard. */
  ariaLabel?: string;
  /** A visible button to choose files with, in place of the hidden one. */
  withCTA?: ReactNode;
  /** Shown under the label where there is no `withCTA`. */
  buttonNode?: ReactNode;
  /** The border moves while files are held over the zone. */
  hasAnimatedBorderOnHover?: boolean;
}

/** An area to drop files onto, or to click to choose them. Its owner reads the files. */
export function Dropzone({
  label,
  errorLabel,
  pictogram,
  isError = false,
  isUploading = false,
  uploadProgress,
  uploadProgressLabel,
  onClick,
  onDrop,
  onDragEnter,
  onDragLeave,
  onDragOver,
  onMouseEnter,
  onMouseLeave,
  ariaLabel = 'Select files to upload',
  withCTA,
  buttonNode,
  hasAnimatedBorderOnHover = false,
  className,
  ...others
}: DropzoneProps) {
  const enteredElements = useRef(new Set<EventTarget>());
  const [isDragActive, setIsDragActive] = useState(false);
  const [isFocused, setIsFocused] = useState(false);
  const [isHover, setIsHover] = useState(false);
  const { hasReducedMotion } = usePrefersReducedMotion();
  const canChooseFiles = !isError && !isUploading;
  const hasAnimatedBorder =
    hasAnimatedBorderOnHover && isDragActive && !isUploading && !hasReducedMotion;
  const action = withCTA ?? buttonNode;

  function enterDrag(event: DragEvent<HTMLDivElement>) {
    event.preventDefault();
    enteredElements.current.add(event.target);
    setIsDragActive(true);
    onDragEnter?.(event);
  }

  function leaveDrag(event: DragEvent<HTMLDivElement>) {
    // A drag enters the next element before it leaves the last one, and what has been taken out
    // of the zone meanwhile is never left.
    const zone = event.currentTarget;
    const entered = enteredElements.current;
    entered.delete(event.target);
    for (const element of entered) {
      if (!(element instanceof Node) || !zone.contains(element)) entered.delete(element);
    }
    if (entered.size > 0) return;
    onDragLeave?.(event);
    setIsDragActive(false);
  }

  function drop(event: DragEvent<HTMLDivElement>) {
    event.preventDefault();
    enteredElements.current.clear();
    setIsDragActive(false);
    onDrop(event);
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: more room for the pointer; the button inside has the keyboard
    // biome-ignore lint/a11y/useKeyWithClickEvents: the click of the button inside arrives here
    <div
      {...others}
      onClick={(event) => {
        if (canChooseFiles) onClick?.(event);
      }}
      onDragEnter={enterDrag}
      onDragLeave={leaveDrag}
      onDragOver={(event) => {
        // Otherwise nothing could be dropped.
        event.preventDefault();
        onDragOver?.(event);
      }}
      onDrop={drop}
      onMouseEnter={(event) => {
        if (!isUploading) setIsHover(true);
        onMouseEnter?.(event);
      }}
      onMouseLeave={(event) => {
        setIsHover(false);
        onMouseLeave?.(event);
      }}
      className={joinClasses(
        'tvm-Dropzone-container',
        isError && 'tvm-Dropzone-error',
        isDragActive && 'tvm-Dropzone-container--dragActive',
        isFocused && 'tvm-Dropzone-focused',
        styles.zone({
          isError,
          isDragActive,
          isFocused,
          isHover: isHover && !isUploading,
          hasAnimatedBorder,
        }),
        className,
      )}
    >
      {hasAnimatedBorder && (
        <svg className={styles.animatedBorder} aria-hidden="true" focusable="false">
          <rect className={styles.animatedLine} />
        </svg>
      )}
      {!withCTA && (
        <button
          type="button"
          aria-label={ariaLabel}
          aria-disabled={!canChooseFiles || undefined}
          className={joinClasses('tvm-Dropzone-button', visuallyHidden)}
          onFocus={() => setIsFocused(true)}
          onBlur={() => setIsFocused(false)}
        />
      )}
      <div className={joinClasses('tvm-Dropzone-wrapper', styles.wrapper)}>
        {isUploading ? (
          <>
            <div className={joinClasses('tvm-Dropzone-progress-bar', styles.progressBar)}>
              <ProgressBar
                aria-label={uploadProgressLabel ?? label}
                {...(uploadProgress ? { value: uploadProgress } : { isIndeterminate: true })}
              />
            </div>
            <Text size="small">{uploadProgressLabel}</Text>
          </>
        ) : (
          <>
            <PictogramIcon
              src={pictogram}
              className={joinClasses('tvm-Dropzone-icon', styles.icon)}
            />
            <Text size="small" color="inherit" className="tvm-Dropzone-label">
              {isError ? errorLabel : label}
            </Text>
            {action && (
              <div className={joinClasses('tvm-Dropzone-buttonNode', styles.buttonNode)}>
                {action}
              </div>
            )}
          </>
        )}
      </div>
    </div>
  );
}
Dropzone.displayName = 'Dropzone';
