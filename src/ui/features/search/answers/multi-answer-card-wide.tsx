/*
 * Draws the answer in a text box of fixed height, with the follow-ups below it or in a column
 * beside it. The parent measures the element under contentRef, which exists only once loading is
 * over, and returns its height as contentHeight. useAnswerTruncation compares that with textHeight
 * and decides whether the fade and its button appear. Pressing the button or scrolling the box
 * expands it, and nothing here folds it again.
 */
import { useEffect, useEffectEvent, useRef } from 'react';
import { redactRecordingClassName } from '#i18n/text-classes.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Link } from '#ui/design/text/link.tsx';
import { isLauncherWindow } from '#ui/shell/start/window-kind.ts';
import { AnswerCardHead, AnswerPlaces } from './answer-card-parts.tsx';
import * as styles from './answers.css.ts';
import type { AnswerCardContainerProps } from './multi-answer-card-container.tsx';
import { useAnswerTruncation } from './use-answer-truncation.ts';

const privacyArticle = `${buildSettings.helpArticlesUrl}/ai-and-your-data`;

/** Pixels of text before "See more". */
const textHeight = isLauncherWindow ? 128 : 144;

/** Has its height from the first moment until the user wants more, so that the results stay in place. */
export function MultiAnswerCardContainerWide({
  loadingState,
  title,
  titleAccessory,
  answer,
  followUps,
  contentRef,
  contentHeight,
  isBeside,
  reportSeeMore,
}: AnswerCardContainerProps) {
  const { t } = useTranslation();
  const isLoading = loadingState === 'initiating';
  const cardRef = useRef<HTMLElement>(null);
  // With a limit of 144, an answer of 200 pixels is truncated and one of exactly 144 is not. While
  // loading the height is 0, so the button can't appear too early.
  const { isTruncated, isExpanded, setIsExpanded } = useAnswerTruncation(contentHeight, textHeight);
  // The parent makes a new reportSeeMore each time it renders. As an effect event it is read fresh
  // without being a dependency, or a growing answer would report "shown" again and again.
  const reportShown = useEffectEvent(() => reportSeeMore('shown'));
  useEffect(() => {
    if (isTruncated) reportShown();
  }, [isTruncated]);
  return (
    <section
      ref={cardRef}
      tabIndex={-1}
      className={styles.card({ isBeside })}
      aria-label={t('answers_header_title')}
      aria-busy={isLoading}
    >
      <div className={styles.main}>
        <AnswerCardHead title={title} titleAccessory={titleAccessory} isLoading={isLoading} />
        <div
          className={`${styles.text} ${redactRecordingClassName}`}
          style={isExpanded ? undefined : { height: textHeight }}
          // The keyboard, or a selection, has reached what was hidden.
          onScroll={() => setIsExpanded(true)}
        >
          {isLoading ? <AnswerPlaces /> : <div ref={contentRef}>{answer}</div>}
          {isTruncated && (
            <div className={styles.fade}>
              <Button
                variant="transparent"
                size="small"
                onClick={() => {
                  // This makes isTruncated false, which removes the button and lets the follow-ups
                  // appear below the answer. The focus then goes to the section, which can take it
                  // because of its tabIndex of -1; otherwise keyboard users would lose their
                  // place.
                  setIsExpanded(true);
                  // The button goes.
                  cardRef.current?.focus({ preventScroll: true });
                  reportSeeMore('clicked');
                }}
              >
                {t('answers_see_more')}
              </Button>
            </div>
          )}
        </div>
        {!isBeside && !isTruncated && !isLoading && followUps}
        <p className={styles.notice}>
          {!isLoading && (
            <>
              {t('assist_ai_prompt_disclaimer_no_third_party')}{' '}
              <Link href={() => openExternalUrl(privacyArticle)}>
                {t('assist_ai_prompt_external_link')}
              </Link>
            </>
          )}
        </p>
      </div>
      {isBeside && <div className={styles.beside}>{followUps}</div>}
    </section>
  );
}
