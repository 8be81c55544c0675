import * as styles from './connecting-dots-illustration.css.ts';

/** A pulse that travels from the app, at the right, to Vesk. */
export function ConnectingDotsIllustration() {
  return (
    <svg width="38" height="6" viewBox="0 0 38 6" aria-hidden="true">
      {[3, 11, 19, 27, 35].map((x, index) => (
        <circle
          key={x}
          className={styles.dot}
          style={{ animationDelay: `${(4 - index) / 10}s` }}
          cx={x}
          cy="3"
          r="3"
        />
      ))}
    </svg>
  );
}
