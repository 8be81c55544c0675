/*
 * Builds the bar of actions for a stack's page. useSharedStack first adds the members and link
 * from the cloud, and from that fuller stack it is decided whether faces and a share button
 * appear; both open the same share flow. Copying the link and the menu work on the stack as given.
 * A suggested stack gets a prompt in their place, and dismissing it leads back to the list.
 */
import type { Stack } from '#api/records/stack.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import {
  hasGroupMember,
  hasPublicLink,
  isDirectMemberEmail,
  isReadOnlyReferenceContainer,
  isSuggestedStack,
} from '#stack-model/stack.ts';
import { getStackName } from '#stack-model/stack-summaries.ts';
import { isTemporaryId } from '#stack-model/temporary-ids.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Link } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import {
  audienceIcon,
  shareAudienceOf,
  useStackMembers,
  useStacksV2Apis,
} from '#ui/features/stacks/entry.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { usePublicSharingAllowed } from '../access/public-sharing.ts';
import { useShareStackFlow } from '../flow/use-share-stack-flow.tsx';
import { useCopyStackLink } from '../link/use-copy-stack-link.ts';
import { StackOptions } from '../options/stack-options.tsx';
import { SuggestedStackPrompt } from '../suggested/suggested-stack-prompt.tsx';
import { StackCreatorFacepile } from './stack-creator-facepile.tsx';
import * as styles from './stack-page.css.ts';
import { useLeaveStackPage } from './use-leave-stack-page.ts';

export interface StackPageActionsProps {
  stack: Stack;
  /**
   * Makes the stack count as publicly viewed even when it has no public link.
   */
  isPublicPreview?: boolean;
}

/** In the bar above a stack's page: who has it, its link, everything else, and sharing. */
export function StackPageActions({ stack, isPublicPreview = false }: StackPageActionsProps) {
  const { t } = useTranslation();
  const useV2Apis = useStacksV2Apis();
  const account = useAccount();
  const shared = useSharedStack(stack, useV2Apis);
  const { beginShareFlow, shareModalJsx } = useShareStackFlow(shared, useV2Apis);
  const isPublicAllowed = usePublicSharingAllowed();
  const copyLink = useCopyStackLink(stack, 'stack_header');
  // Held here and not in the prompt, because the prompt disappears as soon as the stack is no
  // longer suggested, possibly before the dismissal is answered. This component remains, so the
  // way to the list still works.
  const leave = useLeaveStackPage();
  // Stays below the hooks, which have to run in the same order on each render. Nothing is drawn
  // until the stack has its id, the account is known and the members have been answered for.
  if (!stack.namespace_id || !shared || !account) return null;

  const audience = shareAudienceOf(
    stack.publish_data,
    shared.sharing_data?.shared_link?.access_level,
  );
  const mayShare = hasShareActions(shared, account.email, isPublicPreview);
  const copy = async () => {
    // Success is only announced when copyLink gives a truthy result.
    if (await copyLink()) showSnackbar({ title: t('copied_link_to_clipboard') });
  };
  return (
    <div className={styles.actions}>
      {mayShare && (
        <span className={styles.people}>
          <StackCreatorFacepile
            stack={shared}
            members={shared.sharing_data?.members}
            onClick={beginShareFlow}
          />
          <span className={styles.separator} />
        </span>
      )}
      {isSuggestedStack(stack) ? (
        <SuggestedStackPrompt key={stack.namespace_id} stack={stack} onDismissed={leave} />
      ) : (
        <>
          <Tooltip title={t('copy_link_to_stack')} ariaDescription="">
            <IconButton
              variant="borderless"
              size="large"
              iconSize={18}
              aria-label={t('copy_link_to_stack_with_name', { stackName: getStackName(stack) })}
              onClick={() => void copy()}
            >
              <UIIcon src={Link} />
            </IconButton>
          </Tooltip>
          <StackOptions
            stack={stack}
            useV2Apis={useV2Apis}
            buttonProps={{
              variant: 'borderless',
              shape: 'standard',
              size: 'large',
              iconSize: 18,
            }}
          />
        </>
      )}
      {mayShare && (
        <Button
          variant="opacity"
          size="large"
          iconSize={18}
          data-testid="ShareStack"
          aria-label={t('share_stack_with_name', { stackName: getStackName(stack) })}
          withIconStart={<UIIcon src={audienceIcon(audience, isPublicAllowed)} />}
          onClick={beginShareFlow}
        >
          {t('share')}
        </Button>
      )}
      {shareModalJsx}
    </div>
  );
}
StackPageActions.displayName = 'StackPageActions';

/** The stack with all that the cloud tells of its members and link; undefined until it has. */
function useSharedStack(stack: Stack, useV2: boolean): Stack | undefined {
  // The hook is called in either case, as hooks must be, but with the older APIs it is disabled
  // and the stack is returned untouched.
  const query = useStackMembers({ stackId: stack.sharing_id, enabled: useV2 });
  const { members, sharedLink, isError } = query;
  if (!useV2) return stack;
  // Who has only the link isn't told who else is there, and nobody else has one that waits for the cloud.
  // Everything else can be done all the same.
  if (!members && !sharedLink) {
    // After an error, or for a temporary id, there is nothing more to wait for and the plain stack
    // will do. Otherwise undefined means still loading, which keeps the whole bar hidden.
    return isError || isTemporaryId(stack.sharing_id) ? stack : undefined;
  }
  // Only what has arrived replaces the stack's own data. If there are members but no link, for
  // instance, the existing shared_link stays.
  return {
    ...stack,
    sharing_data: {
      ...stack.sharing_data,
      ...(members && { members }),
      ...(sharedLink && { shared_link: sharedLink }),
    },
  };
}

/** Whoever only looks at a public stack isn't told who else has it. */
export function hasShareActions(
  stack: Stack,
  email: string | undefined,
  isPublicPreview: boolean,
): boolean {
  // These two are ruled out before anything else, so neither membership nor a group can bring the
  // actions back.
  if (isSuggestedStack(stack) || isReadOnlyReferenceContainer(stack)) return false;
  const isPublicView = isPublicPreview || hasPublicLink(stack);
  // With a public link, someone who is no direct member gets false; add a group to the members and
  // the same person gets true. Without a public view the first test already gives true.
  return !isPublicView || isDirectMemberEmail(stack, email) || hasGroupMember(stack);
}
