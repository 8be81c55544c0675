import { Check } from 'lucide-react';
import { useEffect, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { Copy } from '#ui/design/icons/glyphs.ts';
import { hasCopied } from '#ui/page/copy-text.ts';
import { MessageAction } from './message-action.tsx';

const Done = createGlyph(Check);
/** Milliseconds that the sign of a finished copy stays. */
const copiedMs = 2000;

export interface CopyActionProps {
  label: string;
  /** Said when it is done; that an answer was copied, when absent. */
  doneLabel?: string;
  copy: () => Promise<unknown>;
}

export function CopyAction({ label, doneLabel, copy }: CopyActionProps) {
  const { t } = useTranslation();
  const [isCopied, setIsCopied] = useState(false);
  useEffect(() => {
    if (!isCopied) return;
    const timer = setTimeout(() => setIsCopied(false), copiedMs);
    return () => clearTimeout(timer);
  }, [isCopied]);
  return (
    <MessageAction
      icon={isCopied ? Done : Copy}
      label={isCopied ? (doneLabel ?? t('copied_answer')) : label}
      onClick={async () => setIsCopied(await hasCopied(copy()))}
    />
  );
}
