/*
 * Draws the examples gathered from the examples files inside the theme that the look names. The
 * caller owns the look: a radio button reports a choice, and the page changes when a new look
 * comes back as a prop. Links and sections share the group's name as anchor and id, so these names
 * must differ from file to file.
 */
import { ModalHost } from '../modal/modal-host.tsx';
import { appColorOverrides } from '../theme/app-theme-provider.tsx';
import { ThemeContainer } from '../theme/theme-container.tsx';
import type { ThemeMode, ThemeName } from '../theme/theme-definitions.ts';
import { ThemeProvider } from '../theme/theme-provider.tsx';
import { exampleGroups } from './examples.ts';
import * as styles from './gallery.css.ts';

export interface Look {
  theme: ThemeName;
  mode: ThemeMode;
}

/**
 * The first entry is the one the page falls back to when its address names none of them, so the
 * order matters.
 */
export const looks: readonly Look[] = [
  { theme: 'vis2023', mode: 'bright' },
  { theme: 'vis2023', mode: 'dark' },
  { theme: 'vis2020', mode: 'bright' },
  { theme: 'vis2020', mode: 'dark' },
];

export interface GalleryProps {
  /**
   * Compared by theme and mode and not by identity, so an equal copy marks the right radio button
   * too.
   */
  look: Look;
  /**
   * Without it the radio buttons still show the look but cannot change it.
   */
  onChooseLook?: (look: Look) => void;
}

/** Every example of every component, in one look. */
export function Gallery({ look, onChooseLook }: GalleryProps) {
  // The key builds the whole tree anew when the theme changes, which drops the state of the
  // examples; a change of mode alone keeps it. Going from vis2023 bright to vis2023 dark leaves an
  // open example open, going to vis2020 does not. The overrides belong to vis2023, and the other
  // theme gets null.
  return (
    <ThemeProvider
      {...look}
      key={look.theme}
      overrides={look.theme === 'vis2023' ? appColorOverrides : null}
    >
      <ThemeContainer rootElement={document.documentElement}>
        <ModalHost />
        <div className={styles.page}>
          <nav className={styles.side} aria-label="Components">
            <h1 className={styles.title}>Components</h1>
            <div className={styles.looks}>
              {looks.map((choice) => (
                <label key={`${choice.theme} ${choice.mode}`}>
                  <input
                    type="radio"
                    name="look"
                    checked={choice.theme === look.theme && choice.mode === look.mode}
                    onChange={() => onChooseLook?.(choice)}
                  />{' '}
                  {choice.theme} {choice.mode}
                </label>
              ))}
            </div>
            {exampleGroups.map(({ name }) => (
              <a key={name} href={`#${name}`} className={styles.sideLink}>
                {name}
              </a>
            ))}
          </nav>
          <main className={styles.content}>
            {exampleGroups.map(({ name, examples }) => (
              <section key={name} id={name} className={styles.group} aria-label={name}>
                <h2 className={styles.groupName}>{name}</h2>
                {examples.map(([exampleName, Example]) => (
                  <div key={exampleName} className={styles.example}>
                    <div className={styles.exampleName}>{exampleName}</div>
                    <div>
                      <Example />
                    </div>
                  </div>
                ))}
              </section>
            ))}
          </main>
        </div>
      </ThemeContainer>
    </ThemeProvider>
  );
}
