/*
 * Lets an editor choose whom a stack's link works for and what they may do, and lets people copy
 * the link. A choice in the menu becomes a change that the parent carries out; the new state comes
 * back through stackInfo, not from local state. Local state covers just what is passing: a change
 * under way, the tick after copying and the announcement for screen readers. Where the team
 * forbids public links, the choices, labels and icons all follow that rule.
 */
import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import type { StackAudience } from '#stack-model/stack.ts';
import { Button } from '#ui/design/button/button.tsx';
import { visuallyHidden } from '#ui/design/element/visually-hidden.css.ts';
import { Check } from '#ui/design/icons/component-glyphs.ts';
import { Link } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import { hideSnackbar, showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { Truncate } from '#ui/design/truncate/truncate.tsx';
import {
  audienceDescription,
  audienceIcon,
  isEditorPermission,
  linkAccessDescription,
} from '#ui/features/stacks/entry.ts';
import { useFlash } from '#ui/page/use-flash.ts';
import * as styles from './share-stack-modal.css.ts';
import type { LinkChange, StackShareInfo } from './use-stack-sharing.ts';

export interface LinkAccessControlProps {
  stackInfo: StackShareInfo;
  isPublicSharingAllowed: boolean;
  /**
   * Answers whether the change took hold. A failure has to come as false and not as a rejection,
   * since change() clears its busy state after the answer.
   */
  onUpdateStackSharedLink: (change: LinkChange) => Promise<boolean>;
  /** Copies the link. Undefined while the stack has none. */
  onCopyStackShareLink: (() => Promise<boolean>) | undefined;
}

/** Milliseconds. */
const copiedMs = 5000;
/**
 * How long the live region holds its text. It is emptied afterwards, so that the same text can be
 * announced again after a later change.
 */
const announcedMs = 2000;

/** For whom the link of a stack works, and the link itself. */
export function LinkAccessControl({
  stackInfo,
  isPublicSharingAllowed,
  onUpdateStackSharedLink,
  onCopyStackShareLink,
}: LinkAccessControlProps) {
  const { t } = useTranslation();
  const [isBusy, setIsBusy] = useState(false);
  const [isCopied, setIsCopied] = useFlash(copiedMs);
  const [isAnnounced, setIsAnnounced] = useFlash(announcedMs);
  const { accessLevel, linkPermission, isCompanyStack } = stackInfo;
  // Without the right to edit, the trigger is disabled and loses its arrow, but it still tells who
  // has access.
  const mayChange = isEditorPermission(stackInfo.permission);
  const describe = (audience: StackAudience) =>
    audienceDescription(audience, undefined, isPublicSharingAllowed);
  const description = linkAccessDescription(
    ...([accessLevel, linkPermission, undefined, isPublicSharingAllowed] as const),
  );

  // Changes one thing at a time, either the audience or the permission. The menu stays disabled
  // until the answer is there, so a second choice can't overtake the first.
  async function change(wish: LinkChange) {
    // Compares with what is stored, not with the tick in the menu. If public links are forbidden
    // and the stored level is public, team is ticked, yet choosing it still sends the change.
    const isSame =
      'audience' in wish ? wish.audience === accessLevel : wish.permission === linkPermission;
    if (isSame) return;
    setIsBusy(true);
    // A notice about the last try stays until then.
    hideSnackbar();
    const isChanged = await onUpdateStackSharedLink(wish);
    setIsBusy(false);
    // Success is told to screen readers through the live region, as the new label already shows it
    // to others. The notice of a failure has a timeout of 0, and the next try takes it away.
    if (isChanged) setIsAnnounced();
    else showSnackbar({ title: t('failed_to_change_permissions'), timeoutMs: 0 });
  }

  async function copy() {
    // Without a link the optional call gives undefined, which ends here just like a copy that
    // failed: no tick and no event.
    if (!(await onCopyStackShareLink?.())) return;
    setIsCopied();
    void getp('feedback').publishEvent('vesk_stack_copy_link', {}, true);
  }

  // Public is left out of the menu, not just disabled, where the team doesn't allow it.
  const audiences = (['public', 'team', 'invited'] as const).filter(
    (audience) => audience !== 'public' || isPublicSharingAllowed,
  );
  // Keeps one entry ticked when public is stored but not allowed. The menu then has just team and
  // invited, and team is ticked in its place.
  const isChosen = (audience: StackAudience) =>
    audience === accessLevel ||
    (audience === 'team' && accessLevel === 'public' && !isPublicSharingAllowed);
  // Each menu value is a function that makes its change, so onSelection merely calls what was
  // chosen. For a company stack the audiences other than team are disabled and the edit choice is
  // left out.
  return (
    <>
      <div className={styles.linkAccess}>
        <Menu.Wrapper<() => Promise<void>> isBlock onSelection={(choose) => void choose()}>
          {({ getTriggerProps, getContentProps }) => (
            <>
              <Tooltip title={describe(accessLevel)} ariaDescription="">
                <Button
                  variant="borderless"
                  className={styles.linkButton}
                  iconSize={16}
                  {...getTriggerProps()}
                  disabled={!mayChange || isBusy}
                  withDropdownIcon={mayChange}
                  withIconStart={
                    <UIIcon src={audienceIcon(accessLevel, isPublicSharingAllowed)} size="small" />
                  }
                  aria-label={description}
                >
                  <Truncate>{description}</Truncate>
                </Button>
              </Tooltip>
              <Menu.Content {...getContentProps()} placement="top-start" minWidth={260}>
                <Menu.Segment withLabel={t('stack_share_who_has_access')}>
                  {audiences.map((audience) => (
                    <Menu.SelectItem
                      key={audience}
                      value={() => change({ audience })}
                      selected={isChosen(audience)}
                      disabled={isCompanyStack && audience !== 'team'}
                      withLeftAccessory={
                        <UIIcon src={audienceIcon(audience, isPublicSharingAllowed)} size="small" />
                      }
                    >
                      {describe(audience)}
                    </Menu.SelectItem>
                  ))}
                </Menu.Segment>
                <Menu.Segment withLabel={t('stack_share_what_can_they_do')}>
                  {!isCompanyStack && !stackInfo.isRcStack && (
                    <Menu.SelectItem
                      value={() => change({ permission: 'write' })}
                      data-testid="canEdit"
                      selected={linkPermission === 'write'}
                    >
                      {t('can_edit')}
                    </Menu.SelectItem>
                  )}
                  <Menu.SelectItem
                    value={() => change({ permission: 'read' })}
                    data-testid="canView"
                    selected={linkPermission === 'read'}
                  >
                    {t('can_view')}
                  </Menu.SelectItem>
                </Menu.Segment>
              </Menu.Content>
            </>
          )}
        </Menu.Wrapper>
      </div>
      <span role="status" aria-live="polite" className={visuallyHidden}>
        {isAnnounced ? description : ''}
      </span>
      <Button
        variant="primary"
        data-testid="Stacks-copyLinkButton"
        disabled={!onCopyStackShareLink}
        withIconStart={<UIIcon src={isCopied ? Check : Link} size="small" />}
        onClick={() => void copy()}
      >
        {isCopied ? t('link_copied2') : t('copy_link')}
      </Button>
    </>
  );
}
