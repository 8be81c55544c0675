/*
 * Lists the people who have an agent, with a menu on each row but the owner's to change the
 * permission or remove the person. The data and the calls to change it come from the sharing hook
 * that the parent passes in, and this component adds only the marks on rows whose change is still
 * running. A change goes from the menu through one helper, which marks the row, waits for the
 * result and reports a failure to the parent.
 */
import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import type { AppShareMember } from '#services/agentic-apps/contract.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import { PersonAvatar } from '#ui/features/results/entry.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { AgentPermissionMenu } from './agent-permission-menu.tsx';
import { permissionLabels } from './agent-permissions.ts';
import * as styles from './agent-share-modal.css.ts';
import type { useAgentSharing } from './use-agent-sharing.ts';

export interface AgentShareMembersProps {
  /**
   * The hook's whole result is passed in and not fetched here.
   */
  sharing: ReturnType<typeof useAgentSharing>;
  /**
   * Called once for each change that reports false. Failure to load the members is shown here
   * instead, with a way to retry.
   */
  onFailure: () => void;
}

/** People who have the agent, its owner first. */
export function AgentShareMembers({ sharing, onFailure }: AgentShareMembersProps) {
  const { t } = useTranslation();
  // Undefined without an account, and then no row is shown as one's own.
  const ownEmail = useAccount()?.email;
  const { members, isLoading, isError, retry, changePermission, remove } = sharing;
  // Emails of the rows with a change under way. It is a set because changes to several people can
  // overlap.
  const [changing, setChanging] = useState<ReadonlySet<string>>(new Set());
  // The change has already started when it is passed in. It must resolve to false on failure and
  // not reject, since a rejection would skip the last step and leave the row marked.
  const during = async ({ email }: AppShareMember, change: Promise<boolean>) => {
    // Works from the latest set and copies it, since React needs a new object to see a change.
    // With a under way, starting b gives a and b, and when a ends only b is left.
    setChanging((emails) => new Set(emails).add(email));
    if (!(await change)) onFailure();
    setChanging((emails) => new Set([...emails].filter((other) => other !== email)));
  };
  return (
    <section aria-label={t('agent_share_who_has_access')} className={styles.people}>
      <ul className={styles.list}>
        {members.map((member) => {
          const { email, permission } = member;
          // The email line below is left out when this name is the email itself, so it doesn't
          // appear twice. One's own row shows both.
          const displayName = email === ownEmail ? t('agent_share_you') : member.displayName;
          return (
            <li key={email} className={styles.person}>
              <PersonAvatar person={member} />
              <span className={styles.texts}>
                <span className={styles.name}>{displayName}</span>
                {displayName !== email && <span className={styles.detail}>{email}</span>}
              </span>
              {permission === 'owner' ? (
                <span className={styles.permission}>{t(permissionLabels.owner)}</span>
              ) : (
                <AgentPermissionMenu
                  name={displayName}
                  permission={permission}
                  isLoading={changing.has(email)}
                  onChange={
                    member.userId === undefined
                      ? undefined
                      : (next) => void during(member, changePermission(member, next))
                  }
                  onRemove={() => void during(member, remove(member))}
                />
              )}
            </li>
          );
        })}
        {isLoading && (
          <li className={styles.person} aria-hidden>
            <Skeleton.Avatar />
            <Skeleton.Box width={140} height={10} />
          </li>
        )}
      </ul>
      {isError && (
        <p role="alert" className={styles.failure}>
          {t('agent_share_members_load_error')}{' '}
          <Button variant="borderless" size="small" onClick={retry}>
            {t('retry')}
          </Button>
        </p>
      )}
    </section>
  );
}
