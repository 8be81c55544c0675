import { useAtomValue } from 'jotai';
import { useId } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { get, getp } from '#mesh/services.ts';
import { Button } from '#ui/design/button/button.tsx';
import { copyText } from '#ui/page/copy-text.ts';
import { followed } from '#ui/page/followed.ts';
import * as styles from './surrounding.css.ts';

const refusedTextsAtom = followed(() => get('stack-refused-texts').observeRefusedTexts());

/** Texts for stacks that the user may no longer change: they stay here until they are put away. */
export function Surrounding() {
  const { t } = useTranslation();
  const texts = useAtomValue(refusedTextsAtom) ?? [];
  if (texts.length === 0) return null;
  return (
    <section className={styles.place} aria-label={t('stack_text_refused')}>
      <b>{t('stack_text_refused')}</b>
      <div role="status">
        <ul className={styles.texts}>
          {/* What has just been refused is what the user looks for. */}
          {texts.toReversed().map(({ id, text }) => (
            <RefusedText key={id} id={id} text={text} />
          ))}
        </ul>
      </div>
    </section>
  );
}

function RefusedText({ id, text }: { id: string; text: string }) {
  const { t } = useTranslation();
  const textId = useId();
  return (
    <li className={styles.row}>
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: a long text is read by scrolling */}
      <div id={textId} className={styles.text} tabIndex={0}>
        {text}
      </div>
      <Button
        variant="borderless"
        size="small"
        aria-describedby={textId}
        onClick={() => void getp('stack-refused-texts').dismissRefusedText(id)}
      >
        {t('dismiss')}
      </Button>
      <Button
        variant="primary"
        size="small"
        aria-describedby={textId}
        onClick={() => void copyText(text, t('copied_to_clipboard'))}
      >
        {t('copy')}
      </Button>
    </li>
  );
}
