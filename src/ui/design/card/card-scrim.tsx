import type { ReactNode } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { ThemeProvider } from '../theme/theme-provider.tsx';
import * as styles from './card.css.ts';

export interface CardScrimProps {
  isVisible?: boolean;
  children?: ReactNode;
}

/** Darkens the part of a card that it stands in. What lies on it is drawn in the dark mode. */
export function CardScrim({ isVisible = false, children }: CardScrimProps) {
  return (
    <>
      <div
        className={joinClasses(
          'tvm-Card-Scrim',
          isVisible && 'tvm-Card-Scrim--isVisible',
          styles.scrim({ isVisible }),
        )}
      />
      {isVisible ? (
        <ThemeProvider mode="dark">
          {({ getThemeProps }) => (
            <div
              {...getThemeProps({
                className: joinClasses('tvm-Card-Scrim__theme-mode', styles.scrimTheme),
              })}
            >
              {children}
            </div>
          )}
        </ThemeProvider>
      ) : (
        children
      )}
    </>
  );
}
CardScrim.displayName = 'Card.Scrim';
