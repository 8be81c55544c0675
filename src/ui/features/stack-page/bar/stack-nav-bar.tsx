import type { Ref } from 'react';
import { useNavigate } from 'react-router';
import { useTranslation } from '#i18n/use-translation.ts';
import { getStackShareId, hasPublicLink } from '#stack-model/stack.ts';
import { getStackName } from '#stack-model/stack-summaries.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { ArrowLeft, Message, Sparkles } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { StackPageActions } from '#ui/features/stack-sharing/entry.ts';
import { StackTile, useStackRoutes } from '#ui/features/stacks/entry.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { useIsSignedIn } from '#ui/page/sign-in/sign-in.ts';
import { useComments } from '../comments/comments-context.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import { SignInButton } from './sign-in-button.tsx';
import * as styles from './stack-nav-bar.css.ts';

export interface StackNavBarProps {
  /** The title of the page is in view. Otherwise the stack's name stands in the bar. */
  isTitleVisible: boolean;
  /** The page has left its top. */
  isScrolled: boolean;
  onToggleComments: () => void;
  /** Opens the chat. Absent while it is open. */
  onAsk: (() => void) | undefined;
  /** The buttons that open what stands beside the items, which has the keyboard until it is closed. */
  commentsRef: Ref<HTMLButtonElement>;
  askRef: Ref<HTMLButtonElement>;
}

/** Above a stack's page: whose page it is, and what can be done with the whole stack. */
export function StackNavBar({
  isTitleVisible,
  isScrolled,
  onToggleComments,
  onAsk,
  commentsRef,
  askRef,
}: StackNavBarProps) {
  const { t } = useTranslation();
  const { stack, shareId, isPublicPreview } = useStackPage();
  // A new stack's own page is about to take the place of this one, and of every dialog opened here.
  const isBeingReplaced = !shareId && getStackShareId(stack) !== undefined;
  const { threads } = useComments();
  const unread = threads.filter(({ read }) => read === false).length;
  const isSignedOut = useIsSignedIn() === false;
  const routes = useStackRoutes();
  const navigate = useNavigate();
  const isAskedInHost = useFeatureEnabled('frondel_2026_04_24_farrow_v2_web') && routes.isKqzEmbed;
  if (isSignedOut && (isPublicPreview || hasPublicLink(stack))) {
    return (
      <div className={styles.bar} data-is-scrolled={isScrolled || undefined}>
        <span className={styles.actions}>
          <SignInButton />
        </span>
      </div>
    );
  }
  return (
    <div className={styles.bar} data-is-scrolled={isScrolled || undefined}>
      {routes.isEmbed && isTitleVisible && (
        <Button
          variant="borderless"
          withIconStart={<UIIcon src={ArrowLeft} />}
          onClick={() => void navigate(routes.stacks())}
        >
          {t('all_stacks')}
        </Button>
      )}
      {stack && !isTitleVisible && (
        <span className={styles.identity}>
          <StackTile stack={stack} size={24} />
          <span className={styles.name}>{getStackName(stack) || t('untitled_stack')}</span>
        </span>
      )}
      <span className={styles.actions}>
        {threads.length > 0 && (
          <IconButton
            ref={commentsRef}
            variant="borderless"
            size="large"
            iconSize={18}
            aria-label={t('comments')}
            aria-description={unread ? t('stack_comments_threads_unread', { count: unread }) : ''}
            onClick={onToggleComments}
          >
            <span className={styles.sign}>
              <UIIcon src={Message} />
              {unread > 0 && <span className={styles.dot} />}
            </span>
          </IconButton>
        )}
        {stack && !isBeingReplaced && (
          <StackPageActions stack={stack} isPublicPreview={isPublicPreview} />
        )}
        {onAsk && !isPublicPreview && !isAskedInHost && (
          <Button
            ref={askRef}
            className={styles.ask}
            variant="opacity"
            size="large"
            iconSize={18}
            aria-label={t('ask')}
            withIconStart={<UIIcon src={Sparkles} />}
            onClick={onAsk}
          >
            <span className={styles.askText}>{t('ask')}</span>
          </Button>
        )}
      </span>
    </div>
  );
}
