/*
 * Draws the head, the answer, its follow-ups and a notice in one column, inside a section whose
 * maxHeight follows the height of its own content. The parent measures the element that contentRef
 * is put on and hands the result back as contentHeight. So the ref belongs on the inner div: on
 * the limited section it would measure the limit itself. Until something has been measured,
 * contentHeight is 0 and no limit is set.
 */
import { redactRecordingClassName } from '#i18n/text-classes.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { Link } from '#ui/design/text/link.tsx';
import { AnswerCardHead, AnswerPlaces } from './answer-card-parts.tsx';
import * as styles from './answers.css.ts';
import type { AnswerCardContainerProps } from './multi-answer-card-container.tsx';

const answersArticle = `${buildSettings.helpArticlesUrl}/answers`;

/** The whole answer, below each other. The results give way slowly while it grows. */
export function MultiAnswerCardContainerNarrow({
  loadingState,
  title,
  titleAccessory,
  answer,
  followUps,
  contentRef,
  contentHeight,
}: Omit<AnswerCardContainerProps, 'isBeside' | 'reportSeeMore'>) {
  const { t } = useTranslation();
  // An error doesn't count as loading, so the answer is drawn then too, and has to show the
  // failure itself.
  const isLoading = loadingState === 'initiating';
  return (
    <section
      className={styles.narrowCard}
      aria-label={t('answers_header_title')}
      aria-busy={isLoading}
      style={{ maxHeight: contentHeight || undefined }}
    >
      <div ref={contentRef} className={`${styles.narrowContent} ${redactRecordingClassName}`}>
        <AnswerCardHead title={title} titleAccessory={titleAccessory} isLoading={isLoading} />
        {isLoading ? (
          <AnswerPlaces />
        ) : (
          <>
            {answer}
            {followUps}
            <p className={styles.notice}>
              {t('answers_disclaimer_text')}{' '}
              <Link href={() => openExternalUrl(answersArticle)}>{t('learn_more')}</Link>
            </p>
          </>
        )}
      </div>
    </section>
  );
}
