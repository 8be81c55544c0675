import type { ButtonHTMLAttributes, Ref } from 'react';

export type ButtonVariant =
  'primary' | 'opacity' | 'outline' | 'borderless' | 'filled' | 'transparent';

export type ButtonSize = 'small' | 'medium' | 'large' | 'xlarge';

export type PseudoClass = 'hover' | 'active' | 'focus';

/** What every button takes. */
export interface CommonButtonProps extends Omit<ButtonHTMLAttributes<HTMLElement>, 'children'> {
  ref?: Ref<HTMLElement> | undefined;
  variant?: ButtonVariant;
  /** 24, 32, 40 and 48 pixels high. "standard" is an older name of "medium". */
  size?: ButtonSize | 'standard';
  /** Drawn in the opposite mode. */
  inverse?: boolean;
  /** Pixels of its icons; 16 in small buttons and 24 in others by default. 18 suits a toolbar. */
  iconSize?: number | undefined;
  /** Stands on a picture, and brings a surface of its own. */
  isOnPicture?: boolean | undefined;
  /** Makes it a link. */
  href?: string | undefined;
  target?: string | undefined;
  rel?: string | undefined;
  /** Shows these states for good. */
  _pseudoClass?: readonly PseudoClass[];
}

export function normalizeButtonSize(size: ButtonSize | 'standard'): ButtonSize {
  return size === 'standard' ? 'medium' : size;
}
