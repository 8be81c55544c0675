/*
 * Settles the mode and the motion preference of a window and hands them to the theme, the motion
 * context and the style sheets. An embedding host decides the mode first, then the appearance
 * context, then the system. The result reaches the page twice: through React context and wrapper
 * elements for what is rendered inside, and through variables and an attribute on the root element
 * for what lies outside.
 */
import { type ReactNode, useContext, useLayoutEffect, useMemo } from 'react';
import { useMediaQuery } from '../breakpoints/media-queries.ts';
import { ModalHost } from '../modal/modal-host.tsx';
import { MotionContext } from '../motion/motion-context.ts';
import { AppearanceContext } from './appearance.ts';
import { ThemeContainer } from './theme-container.tsx';
import type { ThemeOverrides } from './theme-overrides.ts';
import { ThemeProvider } from './theme-provider.tsx';
import { shadowValues } from './token-values.ts';
import { reducedMotionAttribute, useSystemReducedMotion } from './use-prefers-reduced-motion.ts';

/** The application's own colours, a little warmer than the theme's. */
export const appColorOverrides = {
  colors: {
    'Background Subtle': { bright: '#F7F6F5', dark: '#242321' },
    'Opacity Surface': { bright: 'rgba(138, 119, 92, .1)', dark: 'rgba(255,255,255,.1)' },
    'Opacity Surface - State 1': {
      bright: 'rgba(138, 119, 92, .17)',
      dark: 'rgba(255,255,255,.15)',
    },
    'Opacity Surface - State 2': {
      bright: 'rgba(138, 119, 92, .2)',
      dark: 'rgba(255,255,255,.20)',
    },
  },
} satisfies ThemeOverrides;

/**
 * A reference instead of a colour, so one string serves both modes and follows the raised
 * background of the mode in force.
 */
const raised = 'var(--tvm-color__background__raised)';

/**
 * Keeps the warmer tints and draws the window's base background in the raised colour.
 */
const windowOverrides: ThemeOverrides = {
  colors: { ...appColorOverrides.colors, 'Background Base': { bright: raised, dark: raised } },
};

export interface AppThemeProviderProps {
  /** The element that carries the theme; the document element by default. */
  rootElement?: HTMLElement;
  /** Stops animations where the surrounding program may ask for it. */
  animationSuspended?: boolean;
  children?: ReactNode;
}

/**
 * The root configuration of a window: theme, the user's mode, our colours, shadows, motion and the
 * place of its dialogs.
 */
export function AppThemeProvider({
  rootElement = document.documentElement,
  animationSuspended = false,
  children,
}: AppThemeProviderProps) {
  const appearance = useContext(AppearanceContext);
  const systemPrefersDark = useMediaQuery('(prefers-color-scheme: dark)');
  const host = appearance?.embeddingHost;
  // With a host, the user's own choice is ignored. "??" lets an explicit false stand: a user who
  // chose bright stays bright on a dark system.
  const isDark = host ? host.isDarkMode : (appearance?.isDarkMode ?? systemPrefersDark);
  const systemReducesMotion = useSystemReducedMotion();
  const hasReducedMotion = appearance?.hasReducedMotion ?? systemReducesMotion;
  // Keeps the same object between renders, so that readers of the context render again only when
  // one of the two values changes.
  const motion = useMemo(
    () => ({ hasReducedMotion, rootElement }),
    [hasReducedMotion, rootElement],
  );

  useLayoutEffect(() => {
    for (const [name, value] of Object.entries(shadowValues)) {
      rootElement.style.setProperty(name, value);
    }
    // Runs with the element the effect was set up for, so a changed root element leaves no shadow
    // variables on the old one.
    return () => {
      for (const name of Object.keys(shadowValues)) rootElement.style.removeProperty(name);
    };
  }, [rootElement]);

  // The style sheet reads it.
  useLayoutEffect(() => {
    // The second argument sets or removes the attribute outright instead of flipping it, so
    // repeated runs end in the same state.
    rootElement.toggleAttribute(reducedMotionAttribute, hasReducedMotion);
    return () => rootElement.removeAttribute(reducedMotionAttribute);
  }, [rootElement, hasReducedMotion]);

  const content = (
    <MotionContext value={motion}>
      {/* Before the page, whose own hosts are to come after it. */}
      <ModalHost />
      <div style={{ ...shadowValues, display: 'contents' }}>{children}</div>
    </MotionContext>
  );
  // Capitalised because JSX takes a lower-case name for an HTML tag. Where it is absent,
  // animationSuspended has no effect.
  const AnimationContext = appearance?.AnimationContext;

  return (
    <ThemeProvider
      theme="vis2023"
      mode={isDark ? 'dark' : 'bright'}
      {...(host
        ? undefined
        : { overrides: windowOverrides, shouldPropagateThemeModifications: true })}
    >
      <ThemeContainer rootElement={rootElement}>
        {AnimationContext ? (
          <AnimationContext suspended={animationSuspended}>{content}</AnimationContext>
        ) : (
          content
        )}
      </ThemeContainer>
    </ThemeProvider>
  );
}
