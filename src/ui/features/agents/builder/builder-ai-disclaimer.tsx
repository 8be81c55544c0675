/*
 * Draws the note on AI below the builder's prompt, with a link that opens the full disclaimer in a
 * modal. Employee accounts first read an extra sentence about internal use, with an explanation on
 * an info button. The modal's open state lives here, and both the link and the modal's `onClose`
 * set it.
 */
import { useState } from 'react';
import { TranslatedText } from '#i18n/translated-text.tsx';
import { useTranslation } from '#i18n/use-translation.ts';
import { isEmployeeAccount } from '#runtime/maker-accounts.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Info } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { AiDisclaimerModal } from '#ui/features/answers/entry.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import * as styles from './builder-ai-disclaimer.css.ts';

/** What becomes of what is said here. */
export function BuilderAiDisclaimer() {
  const { t } = useTranslation();
  const [isOpen, setIsOpen] = useState(false);
  // Serves twice: as the tooltip's title and as the button's label, since an icon alone gives a
  // screen reader nothing to read.
  const hint = t('assist_ai_prompt_disclaimer_tooltip_internal_use_only');
  // `useAccount` stands before the `&&`, so this hook runs in each render, whatever the account
  // is.
  return (
    <p className={styles.note}>
      {isEmployeeAccount(useAccount()) && (
        <>
          {t('assist_ai_prompt_disclaimer_internal_use_only')}{' '}
          <Tooltip title={hint}>
            <StylelessButton className={styles.hint} aria-label={hint}>
              <UIIcon src={Info} width={12} height={12} />
            </StylelessButton>
          </Tooltip>{' '}
        </>
      )}
      <TranslatedText
        i18nKey="assist_ai_prompt_disclaimer_combined"
        components={{
          learnMoreLink: (
            <StylelessButton className={styles.link} onClick={() => setIsOpen(true)} />
          ),
        }}
      />
      <AiDisclaimerModal open={isOpen} onClose={() => setIsOpen(false)} />
    </p>
  );
}
