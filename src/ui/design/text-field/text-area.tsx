import {
  type ChangeEvent,
  type ComponentPropsWithRef,
  useCallback,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { useMergedRef } from '../element/use-merged-ref.ts';
import { inlineVars } from '../tokens/map-style-props.ts';
import { fieldLook, placeholder } from './field-look.css.ts';
import { type FieldSize, normalizeFieldSize } from './field-size.ts';
import { measureTextHeight } from './measure-text-height.ts';
import * as styles from './text-area.css.ts';

export interface TextAreaProps extends ComponentPropsWithRef<'textarea'> {
  size?: FieldSize | 'standard';
  /** At least so many lines. */
  rows?: number;
  /** A longer text scrolls. */
  maxRows?: number | undefined;
  /** Without a frame, for a surface that has its own. */
  isTransparent?: boolean;
  isInvalid?: boolean;
  /** Every text area grows with its text; callers may say so. */
  resizable?: 'auto';
  /** False: always measures the text, also where the browser could size the element by itself. */
  _useFieldSizingWhenAvailable?: boolean;
}

/** A field for a text of several lines, which grows with it. */
export function TextArea({
  ref,
  size = 'medium',
  rows = 1,
  maxRows,
  isTransparent = false,
  isInvalid = false,
  resizable: _resizable,
  _useFieldSizingWhenAvailable: usesFieldSizing = true,
  onChange,
  className,
  style,
  ...others
}: TextAreaProps) {
  const hasFieldSizing = usesFieldSizing && rows <= 1 && CSS.supports('field-sizing', 'content');
  const textAreaRef = useRef<HTMLTextAreaElement>(null);
  const { measureRef, wrapperRef, height, updateHeight } = useTextHeight({
    textAreaRef,
    isMeasured: !hasFieldSizing,
    text: others.value ?? others.placeholder,
  });
  useLayoutEffect(() => {
    if (textAreaRef.current) keepTypingTogether(textAreaRef.current);
  }, []);
  const { disabled = false, cols, wrap, dir, lang } = others;

  const look = {
    rows,
    className: joinClasses(
      'tvm-TextArea',
      hasFieldSizing && 'tvm-TextArea--field-sizing',
      fieldLook({ isTransparent, isInvalid, disabled }),
      placeholder,
      styles.textArea({ size: normalizeFieldSize(size), hasFieldSizing }),
      className,
    ),
  };

  return (
    <div ref={wrapperRef} className={styles.wrapper}>
      <textarea
        aria-invalid={isInvalid || undefined}
        {...others}
        {...look}
        ref={useMergedRef(ref, textAreaRef)}
        className={joinClasses(look.className, Boolean(maxRows) && styles.maxRows)}
        style={{
          ...style,
          ...(!hasFieldSizing && { height }),
          ...(maxRows && inlineVars({ [styles.rows]: maxRows })),
        }}
        onChange={(event: ChangeEvent<HTMLTextAreaElement>) => {
          updateHeight();
          onChange?.(event);
        }}
      />
      {!hasFieldSizing && (
        // Without a name and whatever else a form or a screen reader would see.
        <textarea
          cols={cols}
          wrap={wrap}
          dir={dir}
          lang={lang}
          {...look}
          ref={measureRef}
          tabIndex={-1}
          aria-hidden
          readOnly
          style={style}
          className={joinClasses(look.className, styles.measure)}
        />
      )}
    </div>
  );
}
TextArea.displayName = 'TextArea';

/**
 * React writes each text into the element's default value as well. For the browser that ends what the user is
 * typing, so that undoing would take back letter by letter.
 */
function keepTypingTogether(textArea: HTMLTextAreaElement): void {
  Object.defineProperty(textArea, 'defaultValue', {
    get: () => textArea.value,
    set: () => {},
    // React shows an element again that has made place for one that loads.
    configurable: true,
  });
}

/** The measured height, kept up to date with the text and the width of the wrapper. */
function useTextHeight({
  textAreaRef,
  isMeasured,
  text,
}: {
  textAreaRef: { readonly current: HTMLTextAreaElement | null };
  isMeasured: boolean;
  text: unknown;
}) {
  const measureRef = useRef<HTMLTextAreaElement>(null);
  const wrapperRef = useRef<HTMLDivElement>(null);
  const [height, setHeight] = useState<number | 'auto'>('auto');
  const updateHeight = useCallback(() => {
    if (isMeasured) setHeight(measureTextHeight(textAreaRef.current, measureRef.current));
  }, [isMeasured, textAreaRef]);

  // The owner may change the text too, such as empty it once it is sent.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the text is read from the element
  useLayoutEffect(updateHeight, [updateHeight, text]);

  useLayoutEffect(() => {
    const wrapper = wrapperRef.current;
    if (!isMeasured || !wrapper) return;
    const observer = new ResizeObserver(updateHeight);
    observer.observe(wrapper);
    return () => observer.disconnect();
  }, [isMeasured, updateHeight]);

  return { measureRef, wrapperRef, height, updateHeight };
}
