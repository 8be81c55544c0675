import type { ReactNode } from 'react';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { ThemeProvider } from '#ui/design/theme/theme-provider.tsx';
import * as styles from './scenes.css.ts';

export interface StageProps {
  color: 'blue' | 'lime' | 'yellow' | 'red' | 'purple';
  children: ReactNode;
}

/** The ground on which small moving pictures play. */
export function Stage({ color, children }: StageProps) {
  return (
    // The picture is drawn on light paper, whatever the mode.
    <ThemeProvider mode="bright">
      {({ getThemeProps }) => {
        const { className, style } = getThemeProps();
        return (
          <div className={joinClasses(className, styles.stage({ color }))} style={style}>
            {children}
          </div>
        );
      }}
    </ThemeProvider>
  );
}
