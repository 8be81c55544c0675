/*
 * Draws a copy button that shows a check mark and another label once copying has worked.
 */
import { Check } from 'lucide-react';
import { useTranslation } from '#i18n/use-translation.ts';
import { announce } from '#ui/design/announce/announce.ts';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { Copy } from '#ui/design/icons/glyphs.ts';
import { hasCopied } from '#ui/page/copy-text.ts';
import { useFlash } from '#ui/page/use-flash.ts';
import { MessageAction } from './message-action.tsx';

const Done = createGlyph(Check);

export interface CopyActionProps {
  label: string;
  /** Said when it is done; that an answer was copied, when absent. */
  doneLabel?: string;
  copy: () => Promise<unknown>;
}

export function CopyAction({ label, doneLabel, copy }: CopyActionProps) {
  const { t } = useTranslation();
  const done = doneLabel ?? t('copied_answer');
  const [isCopied, noteCopy] = useFlash();
  return (
    <MessageAction
      icon={isCopied ? Done : Copy}
      label={isCopied ? done : label}
      onClick={async () => {
        // `copy` is called straight from the click, as browsers may refuse the clipboard without a
        // user's gesture. If it didn't work, the button stays as it was and nothing is announced.
        if (!(await hasCopied(copy()))) return;
        noteCopy();
        announce(done);
      }}
    />
  );
}
