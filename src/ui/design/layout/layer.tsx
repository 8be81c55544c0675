import {
  type ComponentPropsWithRef,
  createContext,
  type ReactNode,
  useContext,
  useMemo,
} from 'react';
import { createPortal } from 'react-dom';
import { joinClasses } from '../element/join-classes.ts';
import { useTheme } from '../theme/use-theme.ts';
import { layer } from './layer.css.ts';

/** How far floating things stand above the layer that they are opened from. The levels add up. */
export const backdropElevation = 10;
export const floatingElevation = 11;
export const modalElevation = 10_000;

export interface LayerContextValue {
  zIndex?: number | undefined;
  /** Where layers are moved to; the page body by default. */
  portalRootElement?: HTMLElement | null | undefined;
  preferAbsolute?: boolean | undefined;
}

/** Provide it to set a base for the layers inside. */
export const LayerContext = createContext<LayerContextValue>({});

export interface LayerProps extends Omit<ComponentPropsWithRef<'div'>, 'color'> {
  /** Moved out of the surrounding elements, whose overflow would cut it off. */
  isPortaled?: boolean;
  /** How many levels above the layer around it; above 0. */
  _elevateByZ?: number;
  /** Positioned absolutely where it stays in place. */
  _preferAbsolute?: boolean | undefined;
  /** Accepted for older callers, without an effect. */
  color?: string;
  children?: ReactNode;
}

/** Lifts floating content above the page. */
export function Layer({
  isPortaled = true,
  _elevateByZ: elevation = 1,
  _preferAbsolute: wantsAbsolute = false,
  className,
  color: _color,
  style,
  children,
  ...others
}: LayerProps) {
  if (elevation <= 0) throw new Error('`_elevateByZ` must be a positive number.');

  const { getThemeProps } = useTheme();
  const outer = useContext(LayerContext);
  const isAbsolute = (outer.preferAbsolute ?? wantsAbsolute) && !isPortaled;
  const zIndex = (outer.zIndex ?? 0) + elevation;
  const { portalRootElement } = outer;
  const context = useMemo(() => ({ zIndex, portalRootElement }), [zIndex, portalRootElement]);

  const element = (
    <LayerContext value={context}>
      <div
        {...others}
        className={joinClasses(
          'tvm-Layer',
          layer({ position: isAbsolute ? 'absolute' : 'relative' }),
          isAbsolute && 'tvm-Layer--prefer-absolute',
          className,
        )}
        style={{ ...style, zIndex }}
      >
        {children}
      </div>
    </LayerContext>
  );

  const root = portalRootElement ?? (typeof document === 'undefined' ? null : document.body);
  if (!isPortaled || !root) return element;
  return createPortal(<div {...getThemeProps()}>{element}</div>, root);
}
Layer.displayName = 'Layer';
