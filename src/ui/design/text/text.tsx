/*
 * Renders a text as any element, a span unless told otherwise, and turns its own properties into
 * class names. Each choice goes two ways: into readable class names that other code can select,
 * and into the recipe that holds the actual styles. What remains is passed on to the element,
 * typed by the chosen tag.
 */
import { type ComponentPropsWithRef, createElement, type JSX } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { useInverseClass } from '../theme/use-inverse-class.ts';
import { text, type textColors } from './text.css.ts';

type Tag = keyof JSX.IntrinsicElements;

interface OwnProps {
  /** "label" for a text that stands alone on its line, as in controls. */
  variant?: 'paragraph' | 'label';
  /** 11, 13, 14, 16 and 20 pixels. */
  size?: 'xsmall' | 'small' | 'medium' | 'large' | 'xlarge';
  /**
   * Taken from the style sheet, so a colour added there is accepted here as well.
   */
  color?: keyof typeof textColors;
  isBold?: boolean;
  monospace?: boolean;
  /** Drawn in the opposite mode. */
  inverse?: boolean;
  /**
   * Drops the line height of the size, and for a label also the tighter one.
   */
  _withoutLineHeight?: boolean;
  _withoutWrap?: boolean;
  /** Room above and below a paragraph element. */
  _withMargins?: boolean;
}

/**
 * The tag's own attributes give way where names collide. HTML elements have a "color" attribute of
 * type string, for example, which would otherwise be intersected with the colour names here.
 */
export type TextProps<TagName extends Tag = 'span'> = OwnProps & {
  tagName?: TagName;
} & Omit<ComponentPropsWithRef<TagName>, keyof OwnProps | 'tagName'>;

/** Running text and labels. */
export function Text<TagName extends Tag = 'span'>({
  tagName,
  variant = 'paragraph',
  size = 'medium',
  color = 'standard',
  isBold = false,
  monospace = false,
  inverse = false,
  _withoutLineHeight: withoutLineHeight = false,
  _withoutWrap: withoutWrap = false,
  _withMargins: withMargins = true,
  className,
  ...others
}: TextProps<TagName> & { className?: string | undefined }) {
  // The remaining properties come first, so none of them can replace the class name built here.
  // The caller's own class is appended to the list. The hook among the arguments must run on each
  // render, so no early return may be put before this call.
  return createElement(tagName ?? 'span', {
    ...others,
    className: joinClasses(
      'tvm-Text',
      `tvm-Text--variant-${variant}`,
      `tvm-Text--size-${size}`,
      `tvm-Text--color-${color}`,
      useInverseClass(inverse),
      size === 'medium' && 'tvm-Text--size-standard',
      isBold && 'tvm-Text--isBold',
      withoutLineHeight && 'tvm-Text--withoutLineheight',
      withoutWrap && 'tvm-Text--withoutWrap',
      monospace && 'tvm-Text--monospace',
      text({
        variant,
        size,
        color,
        monospace,
        isBold,
        withoutWrap,
        withoutLineHeight,
        withMargins,
      }),
      className,
    ),
  });
}
Text.displayName = 'Text';
