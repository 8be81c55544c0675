import { createElement, type JSX, type LabelHTMLAttributes, type ReactNode, type Ref } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import * as styles from './form-label.css.ts';

export interface FormLabelProps extends LabelHTMLAttributes<HTMLElement> {
  ref?: Ref<HTMLElement> | undefined;
  /** A quiet explanation after the label. */
  subtext?: ReactNode;
  tagName?: keyof JSX.IntrinsicElements;
  /** Whether it names a field below it or a control beside it. */
  variant?: 'field' | 'control';
  /** The field, when the label is to stand around it. */
  withInput?: ReactNode;
  /** A control such as a check box, shown before the label. */
  withControl?: ReactNode;
  /** "single" keeps label and explanation on one line. */
  _lineDisplay?: 'multi' | 'single';
}

/** The name of a field or a control. */
export function FormLabel({
  subtext,
  tagName = 'label',
  variant = 'field',
  withInput,
  withControl,
  _lineDisplay: lineDisplay = 'multi',
  className,
  children,
  ...others
}: FormLabelProps) {
  const hasInput = Boolean(withInput);
  const hasControl = Boolean(withControl);
  const text = (
    <>
      {children}
      {subtext && (
        <>
          {/* Four pixels wide, and a pause for who listens. */}{' '}
          <span className={joinClasses('tvm-FormLabel-subtext', styles.subtext({ lineDisplay }))}>
            {subtext}
          </span>
        </>
      )}
    </>
  );
  return createElement(
    tagName,
    {
      ...others,
      className: joinClasses(
        'tvm-FormLabel',
        `tvm-FormLabel--${variant}`,
        hasInput && 'tvm-FormLabel--withInput',
        styles.formLabel({ variant, withInput: hasInput, withControl: hasControl, lineDisplay }),
        className,
      ),
    },
    hasControl && <span className={styles.control}>{withControl}</span>,
    hasInput || hasControl ? (
      <span
        className={joinClasses(
          'tvm-FormLabel-wrapper',
          styles.wrapper(
            hasControl
              ? { align: 'top', spacing: 'control' }
              : { align: 'center', spacing: 'input' },
          ),
        )}
      >
        {text}
      </span>
    ) : (
      text
    ),
    withInput,
  );
}
FormLabel.displayName = 'FormLabel';
