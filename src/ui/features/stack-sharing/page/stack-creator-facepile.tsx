/*
 * Shows the owner's face and, beside it, the faces of others who have the stack, with a press on
 * any of them going to the same onClick. The owner is worked out by ownerOf from the account, the
 * member list or the stack's sharing data, in that order. A welcome stack gets a fixed label and
 * initials instead of an owner's.
 */
import type { Stack, StackPerson, StackSharingMember } from '#api/records/stack.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getDisplayName, getInitials } from '#runtime/text/person-name.ts';
import type { Account } from '#services/vesk-auth/contract.ts';
import { isStackOwner, isWelcomeStack, membersOf } from '#stack-model/stack.ts';
import { toStackMemberSummaries } from '#stack-model/stack-summaries.ts';
import { useMediaQuery } from '#ui/design/breakpoints/media-queries.ts';
import { Facepile } from '#ui/design/facepile/facepile.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { avatarOf, MemberFacepile } from '#ui/features/results/entry.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { toShownPerson } from '../access/stack-access-line.tsx';
import * as styles from './stack-page.css.ts';

export interface StackCreatorFacepileProps {
  stack: Stack;
  /** Shown in place of the members that the stack itself knows. */
  members?: readonly StackSharingMember[] | undefined;
  /** Called for a press on any of the faces. */
  onClick: () => void;
}

/** Beside the owner there are so many faces. */
const mostOthers = 2;

/** Whose stack it is, and who else has it. */
export function StackCreatorFacepile({ stack, members, onClick }: StackCreatorFacepileProps) {
  const { t } = useTranslation();
  const account = useAccount();
  const isNarrow = useMediaQuery('(width < 480px)');
  if (!account) return null;
  // An empty list that was passed in counts as an answer and is kept; only a missing one falls
  // back to the stack's own members.
  const shown = members ?? membersOf(stack);
  const owner = ownerOf(stack, shown, account);
  const isWelcome = isWelcomeStack(stack);
  const name = isWelcome
    ? t('created_by_havlund_vesk')
    : t('created_by', { name: owner.display_name || owner.email || '' });
  // The chosen members are put into a copy of the stack, so that the faces come from the same list
  // in which the owner was looked up.
  const others = toStackMemberSummaries(
    { ...stack, sharing_data: { ...stack.sharing_data, members: [...shown] } },
    true,
  );
  return (
    <span className={styles.creatorFacepile}>
      <Facepile>
        <Tooltip title={name}>
          <Facepile.Item
            aria-label={name}
            onClick={onClick}
            {...(!isWelcome && avatarOf({ displayName: owner.display_name, ...photoOf(owner) }))}
          >
            {isWelcome ? 'XJ' : getInitials(owner.display_name || owner.email || '')}
          </Facepile.Item>
        </Tooltip>
      </Facepile>
      {others.length > 0 && !isNarrow && (
        <MemberFacepile
          members={others.map(toShownPerson)}
          maxMembersToShow={mostOthers}
          onAvatarClick={onClick}
        />
      )}
    </span>
  );
}
StackCreatorFacepile.displayName = 'StackCreatorFacepile';

/**
 * For the user's own stack the account is the source, so the member list needn't be there.
 * Otherwise the first member with owner permission counts if it is a user; a group or no match
 * leads to sharing_data.owner, and failing that to an empty person, whose name is then shown as an
 * empty string.
 */
function ownerOf(
  stack: Stack,
  members: readonly StackSharingMember[],
  account: Account,
): StackPerson {
  if (isStackOwner(stack)) {
    const { email, profile_photo_url } = account;
    return {
      display_name: getDisplayName(account),
      ...(email && { email }),
      ...(profile_photo_url && { profile_photo_url }),
    };
  }
  const owner = members.find(({ permission }) => permission?.['.tag'] === 'owner')?.subject;
  return (owner?.['.tag'] === 'user' ? owner : stack.sharing_data?.owner) ?? {};
}

/**
 * Renames the photo's key from the record's spelling to the one that is passed to avatarOf.
 */
function photoOf({ email, profile_photo_url: profilePhotoUrl }: StackPerson) {
  return { email, profilePhotoUrl };
}
