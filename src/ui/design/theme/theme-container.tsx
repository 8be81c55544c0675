import { type ReactNode, useLayoutEffect, useMemo } from 'react';
import { useTheme } from './use-theme.ts';

export interface ThemeContainerProps {
  /** The element that takes the theme as well, so that layers moved out of the page have it. */
  rootElement?: HTMLElement | null | undefined;
  children?: ReactNode;
}

/** Writes the current theme onto its children and, when given, onto a root element. */
export function ThemeContainer({ rootElement, children }: ThemeContainerProps) {
  const { getThemeProps } = useTheme();
  const { className, style } = useMemo(() => getThemeProps(), [getThemeProps]);

  useLayoutEffect(() => {
    if (!rootElement) return;
    const classNames = className.split(' ');
    const variables = Object.entries({ ...style });
    rootElement.classList.add(...classNames);
    for (const [name, value] of variables) rootElement.style.setProperty(name, String(value));
    return () => {
      rootElement.classList.remove(...classNames);
      for (const [name] of variables) rootElement.style.removeProperty(name);
    };
  }, [rootElement, className, style]);

  return (
    <span className={className} style={{ ...style, display: 'contents' }}>
      {children}
    </span>
  );
}
