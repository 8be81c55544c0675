import {
  type KeyboardEvent,
  type ReactNode,
  type RefObject,
  useEffect,
  useImperativeHandle,
  useRef,
  useState,
} from 'react';
import { redactRecordingClassName } from '#i18n/text-classes.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { isValidEmail } from '#runtime/text/address.ts';
import { Chip } from '#ui/design/chip/chip.tsx';
import { visuallyHidden } from '#ui/design/element/visually-hidden.css.ts';
import { Check, Search } from '#ui/design/icons/component-glyphs.ts';
import { Plus } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import { Typeahead } from '#ui/design/typeahead/typeahead.ts';
import type { TypeaheadHandle } from '#ui/design/typeahead/typeahead-wrapper.tsx';
import type { ShareMember } from '#ui/features/stacks/entry.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import {
  detailOfShareMember,
  emailSeparatorPattern,
  isSameShareMember,
  nameOfShareMember,
  parseEmailInvitees,
  shareMemberKey,
  withShareMembers,
} from './invitees.ts';
import { PasteHint } from './paste-hint.tsx';
import { SharingMemberAvatar } from './sharing-member-avatar.tsx';
import * as styles from './sharing-typeahead.css.ts';
import { type GetSharingMembers, getSharingMembers, useSuggestions } from './use-suggestions.ts';

/** How people came to be invited, as events call it. */
export type InviteKind = 'email_paste' | 'suggested_collaborator' | 'entered_by_user';

export interface SharingTypeaheadProps {
  /** People who have it already: they can be found, but not chosen. */
  memberKeys: readonly ShareMember[];
  invitees: readonly ShareMember[];
  onChangeInvitees: (invitees: ShareMember[]) => void;
  /** An invitation is on its way: the field says so, and takes nobody else. */
  isSharing?: boolean;
  /** Addresses of people who are not known here can be invited as well. */
  allowExternalShare?: boolean;
  /** At the end of the field, once there is something to choose it for. */
  permissionMenu?: ReactNode;
  onMemberSelectedEvent?: (kind: InviteKind, count: number) => void;
  /** The placeholder while nobody is chosen. */
  emptyPlaceholder?: string;
  /** Puts the keyboard into the field when it appears. */
  autoFocus?: boolean;
  /** Gives the addresses that stand in the field as text, and takes them out of it. */
  takeTypedRef?: RefObject<(() => ShareMember[]) | null>;
  findMembers?: GetSharingMembers;
}

const mostSuggestions = 3;

/** A field for people and groups, by name or address. It also takes a list of addresses at once. */
export function SharingTypeahead({
  memberKeys,
  invitees,
  onChangeInvitees,
  isSharing = false,
  allowExternalShare = false,
  permissionMenu,
  onMemberSelectedEvent,
  emptyPlaceholder,
  autoFocus = false,
  takeTypedRef,
  findMembers = getSharingMembers,
}: SharingTypeaheadProps) {
  const { t } = useTranslation();
  const ownEmail = useAccount()?.email?.toLowerCase();
  const frameRef = useRef<HTMLDivElement>(null);
  const typeaheadRef = useRef<TypeaheadHandle>(null);
  const [query, setQuery] = useState('');
  const [isOpen, setIsOpen] = useState(false);
  /** Enter was pressed for this text, perhaps before anybody was found for it. */
  const [awaited, setAwaited] = useState<string>();
  const hasMoved = useRef(false);
  /** Addresses that came alone. */
  const [typedCount, setTypedCount] = useState(0);
  const found = useSuggestions(query.trim(), findMembers);
  const suggestions = found.suggestions
    .filter(
      (member) =>
        !invitees.some((invitee) => isSameShareMember(invitee, member)) &&
        (member['.tag'] === 'group' || member.email.toLowerCase() !== ownEmail),
    )
    .slice(0, mostSuggestions);
  const first = suggestions[0];
  const isMember = (one: ShareMember) =>
    memberKeys.some((member) => isSameShareMember(member, one));
  const placeholder = emptyPlaceholder ?? t('invite_someone_via_email');

  /** The user and the owner stay what they are: the cloud refuses a whole list that names one of them. */
  const isFixed = (one: ShareMember) =>
    (one['.tag'] === 'user' && one.email.toLowerCase() === ownEmail) ||
    memberKeys.some((member) => member.permission === 'owner' && isSameShareMember(member, one));

  /** People who may be invited, with what is known of them. */
  const accept = (addresses: readonly ShareMember[]) =>
    addresses.flatMap((address) => {
      if (isFixed(address)) return [];
      const known = found.suggestions.find((member) => isSameShareMember(member, address));
      return known ?? (allowExternalShare ? address : []);
    });

  useImperativeHandle(takeTypedRef, () => () => {
    const accepted = accept(parseEmailInvitees(query));
    if (accepted.length > 0) setQuery('');
    return accepted;
  });

  /** Returns whether anybody was invited. */
  function addAddresses(addresses: readonly ShareMember[]): boolean {
    const accepted = accept(addresses);
    if (accepted.length > 0) {
      onChangeInvitees(withShareMembers(invitees, accepted));
      typeaheadRef.current?.closeResults();
    }
    if (addresses.length === 1) setTypedCount(typedCount + 1);
    onMemberSelectedEvent?.('email_paste', addresses.length);
    return accepted.length > 0;
  }

  function takeText(text: string) {
    const addresses = emailSeparatorPattern.test(text.slice(-1)) ? parseEmailInvitees(text) : [];
    hasMoved.current = false;
    setAwaited(undefined);
    setQuery(addresses.length > 0 && addAddresses(addresses) ? '' : text);
  }

  function handleKeyDown(event: KeyboardEvent<HTMLInputElement>) {
    if (event.nativeEvent.isComposing) return;
    if (event.key === 'Backspace' && query === '') onChangeInvitees(invitees.slice(0, -1));
    if (event.key === 'ArrowDown' || event.key === 'ArrowUp') hasMoved.current = true;
    if (event.key !== 'Enter' && event.key !== 'Tab') return;
    const addresses = parseEmailInvitees(query);
    if (addresses.length === 0 || !addAddresses(addresses)) {
      if (event.key !== 'Enter' || !query.trim() || hasMoved.current) return;
      // The list may still mean who fitted the text before, also for a moment after the answer.
      if (!found.isLoading && !(isOpen && first)) return;
      event.preventDefault();
      event.stopPropagation();
      setAwaited(query);
      return;
    }
    // Neither does the field lose the keyboard, nor is the first suggestion meant.
    event.preventDefault();
    event.stopPropagation();
    setQuery('');
  }

  function choose(member: ShareMember) {
    onMemberSelectedEvent?.(query ? 'entered_by_user' : 'suggested_collaborator', 1);
    onChangeInvitees(withShareMembers(invitees, [member]));
    setQuery('');
  }

  useEffect(() => {
    if (awaited === undefined || found.isLoading) return;
    setAwaited(undefined);
    if (awaited !== query || !first || isMember(first)) return;
    choose(first);
    typeaheadRef.current?.closeResults();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: both may take away the button that was pressed.
  useEffect(() => {
    if (!autoFocus || isSharing || document.activeElement !== document.body) return;
    frameRef.current?.querySelector('input')?.focus();
  }, [isSharing, invitees.length]);
  const typedAddresses = parseEmailInvitees(query).length;
  return (
    <Typeahead.Wrapper<ShareMember>
      // What a dialog shows below its field stays readable when it opens.
      openMenuOnFocus={false}
      wrapperRef={typeaheadRef}
      shouldHighlightFirstRow={first !== undefined && !isMember(first)}
      onSelection={choose}
      onToggle={(event) => setIsOpen(event.isOpen)}
    >
      {({ getTriggerProps, getContentProps, openMenu }) => (
        <>
          <TextInput.Container
            ref={frameRef}
            size="large"
            disabled={isSharing}
            className={styles.field}
          >
            {invitees.length === 0 && (
              <TextInput.Accessory position="start">
                <UIIcon src={Search} size="small" />
              </TextInput.Accessory>
            )}
            <TextInput.ChipsContainer>
              {invitees.map((invitee) => (
                <InviteeChip
                  key={shareMemberKey(invitee)}
                  invitee={invitee}
                  onDelete={() => onChangeInvitees(invitees.filter((one) => one !== invitee))}
                />
              ))}
              <TextInput.Input
                aria-label={placeholder}
                data-testid="Stacks-shareStackByEmailInput"
                disabled={isSharing}
                autoFocus={autoFocus}
                {...getTriggerProps({
                  value: isSharing ? t('sharing_ellipses') : query,
                  placeholder: invitees.length === 0 ? placeholder : '',
                  onChange: (event) => takeText(event.currentTarget.value),
                  onKeyDown: handleKeyDown,
                  onMouseDown: () => openMenu({ autoFocus: false }),
                })}
              />
            </TextInput.ChipsContainer>
            {(isOpen || invitees.length > 0) && permissionMenu}
          </TextInput.Container>
          <Typeahead.Container
            {...getContentProps({ 'aria-label': placeholder })}
            triggerRef={frameRef}
            elementResize
            loading={found.isLoading && suggestions.length === 0}
            isEmptyQuery={suggestions.length === 0}
            emptyPrompt={
              <Typeahead.Prompt>
                {typedAddresses > 0
                  ? t('sharing_typehead_paste_hint', { count: typedAddresses })
                  : t('sharing_typeahead_empty_hint')}
              </Typeahead.Prompt>
            }
          >
            <Typeahead.Results
              title={query ? undefined : t('suggested_invites')}
              size="large"
              results={suggestions}
              renderRow={(member) => (
                <Typeahead.Row
                  key={shareMemberKey(member)}
                  value={member}
                  className={redactRecordingClassName}
                  disabled={isMember(member)}
                  withTitle={nameOfShareMember(member)}
                  withSubtitle={detailOfShareMember(member)}
                  withLeftAccessory={<SharingMemberAvatar member={member} hasNoOutline />}
                  withRightAccessory={<UIIcon src={isMember(member) ? Check : Plus} size="small" />}
                />
              )}
            />
          </Typeahead.Container>
          <PasteHint anchorRef={frameRef} isDue={typedCount >= 2} />
          <span role="status" aria-live="polite" aria-atomic="true" className={visuallyHidden}>
            {query && suggestions.length > 0 && !found.isLoading
              ? t('sharing_typeahead_suggestions_count', { count: suggestions.length })
              : ''}
          </span>
        </>
      )}
    </Typeahead.Wrapper>
  );
}
SharingTypeahead.displayName = 'SharingTypeahead';

function InviteeChip({ invitee, onDelete }: { invitee: ShareMember; onDelete: () => void }) {
  const isValid = invitee['.tag'] === 'group' || isValidEmail(invitee.email);
  return (
    <Chip
      size="small"
      className={redactRecordingClassName}
      variant={isValid ? 'standard' : 'warning'}
      onDelete={onDelete}
    >
      {invitee.displayName && (
        <Chip.AvatarAccessory>
          <SharingMemberAvatar member={invitee} />
        </Chip.AvatarAccessory>
      )}
      <Chip.Content>{nameOfShareMember(invitee)}</Chip.Content>
    </Chip>
  );
}
