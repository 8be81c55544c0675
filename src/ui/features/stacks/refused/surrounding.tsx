import { useAtomValue } from 'jotai';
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
  // One after the other: a whole day without the cloud would fill the window.
  const [refused] = useAtomValue(refusedTextsAtom) ?? [];
  if (!refused) return null;
  const { id, text } = refused;
  return (
    <section className={styles.place} aria-label={t('stack_text_refused')}>
      <div key={id} role="status" className={styles.card}>
        <b>{t('stack_text_refused')}</b>
        {/* biome-ignore lint/a11y/noNoninteractiveTabindex: a long text is read by scrolling */}
        <div className={styles.text} tabIndex={0}>
          {text}
        </div>
        <div className={styles.buttons}>
          <Button
            variant="borderless"
            onClick={() => void getp('stack-refused-texts').dismissRefusedText(id)}
          >
            {t('dismiss')}
          </Button>
          <Button variant="primary" onClick={() => void copyText(text, t('copied_to_clipboard'))}>
            {t('copy')}
          </Button>
        </div>
      </div>
    </section>
  );
}
