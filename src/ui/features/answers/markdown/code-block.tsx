/*
 * Draws a code block of an answer and copies its text on request. The text is read from the
 * rendered element, because the children may be nested elements and not one string. The syntax
 * node that react-markdown passes along is taken out, so it doesn't reach the DOM.
 */
import { type ComponentProps, useRef, useState } from 'react';
import type { ExtraProps } from 'react-markdown';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Check } from '#ui/design/icons/component-glyphs.ts';
import { Copy } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { hasCopied } from '#ui/page/copy-text.ts';
import * as styles from './markdown-response.css.ts';

/** Code with a button that copies it. */
export function CodeBlock({ node: _, children, ...others }: ComponentProps<'pre'> & ExtraProps) {
  const { t } = useTranslation();
  const codeRef = useRef<HTMLPreElement>(null);
  const [isCopied, setIsCopied] = useState(false);
  const copy = async () => {
    // Drops the line break that usually ends a block, so pasting adds no empty line.
    const code = codeRef.current?.textContent.trimEnd() ?? '';
    // The check mark waits for the outcome of copying.
    setIsCopied(await hasCopied(getp('platform-actions').copyToClipboard(code)));
  };
  // Leaving the block with the pointer brings the copy icon back.
  return (
    <div className={styles.code} onPointerLeave={() => setIsCopied(false)}>
      <pre {...others} ref={codeRef}>
        {children}
      </pre>
      <IconButton
        variant="opacity"
        size="small"
        aria-label={t('copy')}
        className={styles.copy}
        onClick={() => void copy()}
      >
        <UIIcon src={isCopied ? Check : Copy} size="small" />
      </IconButton>
    </div>
  );
}
