import { createElement, type HTMLAttributes, type JSX, type ReactNode, type Ref } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { Text, type TextProps } from '../text/text.tsx';
import { type SpacingName, spacingVars } from '../tokens/design-tokens.ts';
import { inlineVars } from '../tokens/map-style-props.ts';
import * as styles from './label-layout.css.ts';

export interface LabelLayoutProps extends HTMLAttributes<HTMLElement> {
  ref?: Ref<HTMLElement> | undefined;
  withLabel?: ReactNode;
  withSubText?: ReactNode;
  /** A further line after the sub-text, or a further part of the line. */
  withMeta?: ReactNode;
  /** An icon or an avatar before the texts. */
  withStartAccessory?: ReactNode;
  direction?: 'vertical' | 'horizontal';
  /** Where the accessory stands. "offsetTop": at the top, and the texts a little lower. */
  verticalAlignment?: 'top' | 'center' | 'offsetTop';
  labelGap?: SpacingName;
  accessoryGap?: SpacingName;
  tagName?: keyof JSX.IntrinsicElements;
  /** For `tagName` "label". */
  htmlFor?: string | undefined;
  _contentClassName?: string;
  /** Shown below the texts. A horizontal layout has no room for it. */
  children?: ReactNode;
}

/** A label with what explains it: below it or beside it, and something small before it. */
export function LabelLayout({
  withLabel,
  withSubText,
  withMeta,
  withStartAccessory,
  direction = 'vertical',
  verticalAlignment = 'top',
  labelGap = direction === 'vertical' ? 'Micro XSmall' : 'Micro Medium',
  accessoryGap = 'Micro Large',
  tagName = 'div',
  htmlFor,
  _contentClassName: contentClassName,
  className,
  style,
  children,
  ...others
}: LabelLayoutProps) {
  const isOffset = verticalAlignment === 'offsetTop';
  const isHorizontal = direction === 'horizontal';
  return createElement(
    tagName,
    { htmlFor, style: { display: 'block' } },
    // Inline elements throughout: the whole may be a label.
    <span
      {...others}
      className={joinClasses(
        'tvm-LabelLayout',
        styles.row({
          contentAlignment: isHorizontal || verticalAlignment === 'center' ? 'center' : 'top',
        }),
        className,
      )}
      style={{
        ...style,
        ...inlineVars({
          [styles.labelGap]: spacingVars[labelGap],
          [styles.accessoryGap]: spacingVars[accessoryGap],
        }),
      }}
    >
      {withStartAccessory && (
        <span className={styles.accessory({ alignment: isOffset ? 'top' : verticalAlignment })}>
          {withStartAccessory}
        </span>
      )}
      <span className={styles.content({ isOffset })}>
        <span className={joinClasses(styles.texts({ direction }), contentClassName)}>
          <span className={styles.label}>
            {typeof withLabel === 'string' ? <Label>{withLabel}</Label> : withLabel}
          </span>
          {withSubText && (
            <span className={styles.subText}>
              {typeof withSubText === 'string' ? <SubText>{withSubText}</SubText> : withSubText}
            </span>
          )}
          {withMeta}
        </span>
        {!isHorizontal && children && <span className={styles.below}>{children}</span>}
      </span>
    </span>,
  );
}
LabelLayout.displayName = 'LabelLayout';
LabelLayout.Label = Label;
LabelLayout.SubText = SubText;

function Label({ className, ...others }: TextProps) {
  return (
    <Text
      variant="label"
      size="medium"
      isBold
      {...others}
      className={joinClasses(styles.ownText, className)}
    />
  );
}
Label.displayName = 'LabelLayout.Label';

function SubText({ className, ...others }: TextProps) {
  return (
    <Text
      variant="label"
      size="medium"
      color="subtle"
      {...others}
      className={joinClasses(styles.ownText, className)}
    />
  );
}
SubText.displayName = 'LabelLayout.SubText';
