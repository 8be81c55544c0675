import { t } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import { Button } from '#ui/design/button/button.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import * as styles from './lab.css.ts';

/** Tells the developer how it went. */
export async function copyForDeveloper(text: string): Promise<void> {
  const isCopied = await getp('platform-actions')
    .copyToClipboard(text)
    .then(() => true)
    .catch(() => false);
  showSnackbar({ title: t(isCopied ? 'copied_to_clipboard' : 'generic_error_message') });
}

export interface CopyableTextProps {
  label: string;
  /** Without a text nothing is drawn. */
  text: string | undefined;
  onCopy: (text: string) => void;
}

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
