import { type ComponentPropsWithRef, Fragment, type ReactNode } from 'react';
import { unlocalizableString } from '#i18n/text-classes.ts';
import { joinClasses } from '../element/join-classes.ts';
import { visuallyHidden } from '../element/visually-hidden.css.ts';
import { Cluster } from '../layout/cluster.tsx';
import { type Atoms, atoms } from '../tokens/atoms.ts';
import { DisplayAndDescribe } from './display-and-describe.tsx';
import { keySymbol } from './key-symbols.ts';
import * as styles from './keycap.css.ts';
import './keycap-font.css';

export interface KeycapProps extends Omit<ComponentPropsWithRef<'kbd'>, 'children'> {
  /** "command", "return" and other names give the sign of the key; the rest is drawn as it is. */
  symbol?: ReactNode;
  /** A whole combination in one cap, in place of `symbol`: `['Ctrl', 'K']`. */
  keys?: readonly string[] | undefined;
  /** At least 20, 24, 32, 40 and 48 pixels square. */
  size?: 'xsmall' | 'small' | 'medium' | 'large' | 'xlarge';
  /** Without one the key has neither a surface nor an edge. */
  variant?: 'filled' | 'outline' | 'opacity' | undefined;
  withPrefix?: ReactNode;
  withSuffix?: ReactNode;
  contentsAlignY?: 'top' | 'center' | 'bottom' | 'baseline';
  display?: Atoms['display'];
  /** The name of the key as it is read aloud. */
  withAccessibleLabel?: string | undefined;
}

/** A key of the keyboard. */
export function Keycap({
  symbol,
  keys,
  size = 'medium',
  variant,
  withPrefix = null,
  withSuffix = null,
  contentsAlignY = 'center',
  display = 'inline-flex',
  withAccessibleLabel: label,
  role,
  'aria-hidden': _ariaHidden,
  className,
  ...others
}: KeycapProps) {
  const isLabelled = Boolean(label) && role !== 'presentation';
  const ownSign = typeof symbol === 'string' ? keySymbol(symbol) : symbol;
  const sign = keys ? combinationOf(keys) : ownSign;
  const parts = [
    ['prefix', withPrefix],
    ['symbol', sign],
    ['suffix', withSuffix],
  ] as const;
  const isBaseline = contentsAlignY === 'baseline';
  const cluster = (
    <Cluster
      gap="Micro Small"
      {...(isBaseline ? { style: { alignItems: 'baseline' } } : { alignY: contentsAlignY })}
    >
      {parts.map(
        ([name, part]) =>
          part !== null && part !== undefined && <Cluster.Item key={name}>{part}</Cluster.Item>,
      )}
    </Cluster>
  );
  return (
    <kbd
      {...others}
      role={isLabelled ? role : 'presentation'}
      className={joinClasses(
        'tvm-Keycap',
        unlocalizableString,
        styles.keycap({ size, variant }),
        atoms({ display }),
        className,
      )}
    >
      <span
        data-testid="tvmKeycapFace"
        className={styles.face({
          size,
          color: variant === 'opacity' || variant === 'outline' ? 'inherited' : 'base',
        })}
      >
        {isLabelled ? (
          <DisplayAndDescribe permittedContentType="phrasing" display={cluster} describe={label} />
        ) : (
          cluster
        )}
      </span>
    </kbd>
  );
}
Keycap.displayName = 'Keycap';
Keycap.Group = KeycapGroup;

/** Signs need less room between them than words. */
function combinationOf(keys: readonly string[]): string {
  const signs = keys.map(keySymbol);
  return signs.join(signs.some(({ length }) => length > 1) ? ' ' : '\u2009');
}

export interface KeycapGroupProps extends Omit<ComponentPropsWithRef<'kbd'>, 'children'> {
  keycaps: readonly KeycapProps[];
  /** Of all its keys. */
  variant?: KeycapProps['variant'];
  size?: KeycapProps['size'];
  display?: Atoms['display'];
  /** Read aloud between two keys, such as "and". */
  withAccessibleAdjacentLabel?: ReactNode;
}

/** Keys that are pressed together. */
export function KeycapGroup({
  keycaps,
  role,
  variant,
  size = 'medium',
  display = 'inline',
  withAccessibleAdjacentLabel,
  className,
  ...others
}: KeycapGroupProps) {
  const isPresentation = role === 'presentation';
  return (
    <kbd
      {...others}
      role={isPresentation ? role : undefined}
      className={joinClasses('tvm-KeycapGroup', styles.group, atoms({ display }), className)}
    >
      {keycaps.map((keycap, position) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: keys hold no state, and one may come twice
        <Fragment key={position}>
          {position > 0 && (
            <span className={visuallyHidden} data-testid="tvmKeycapGroupAccessibleLabel">
              {withAccessibleAdjacentLabel}
            </span>
          )}
          <Keycap
            {...keycap}
            size={size}
            variant={variant}
            className={joinClasses(styles.groupItem, keycap.className)}
            {...((isPresentation || !keycap.withAccessibleLabel) && { role: 'presentation' })}
          />
        </Fragment>
      ))}
    </kbd>
  );
}
KeycapGroup.displayName = 'KeycapGroup';
