import * as styles from './start-page.css.ts';

/** Keys as they stand on the keyboard: "Control+Alt+Space" is "Ctrl Alt Space". */
export function KeyCombination({ accelerator }: { accelerator: string }) {
  const keys = accelerator
    .split('+')
    .map((key) => (/^(CommandOrControl|Control)$/.test(key) ? 'Ctrl' : key));
  return (
    <span className={styles.keys}>
      {keys.map((key) => (
        <kbd key={key} className={styles.key}>
          {key}
        </kbd>
      ))}
    </span>
  );
}
