/*
 * Shows a labelled text for developers with a button that hands it to the caller's `onCopy`.
 * `copyForDeveloper` is a ready handler for that, with a translated confirmation.
 */
import { t } from '#i18n/i18n.ts';
import { Button } from '#ui/design/button/button.tsx';
import { copyText } from '#ui/page/copy-text.ts';
import * as styles from './lab.css.ts';

export const copyForDeveloper = (text: string) => copyText(text, t('copied_to_clipboard'));

export interface CopyableTextProps {
  label: string;
  /** Without a text nothing is drawn. */
  text: string | undefined;
  onCopy: (text: string) => void;
}

/**
 * An empty string differs from undefined: the label and an empty block are still drawn, but the
 * button is disabled.
 */
export function CopyableText({ label, text, onCopy }: CopyableTextProps) {
  if (text === undefined) return null;
  return (
    <div>
      <div className={styles.row}>
        <span className={styles.name}>{label}</span>
        <Button variant="borderless" size="small" disabled={!text} onClick={() => onCopy(text)}>
          Copy
        </Button>
      </div>
      <pre className={styles.code}>{text}</pre>
    </div>
  );
}
