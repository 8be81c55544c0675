/*
 * Draws an agent's icon, name, description and maker in two forms: a centred introduction and a
 * compact header above a chat. Both hand the maker to one component, which chooses between the
 * user, a named person and the product's own library. They differ in when a name is told: the
 * introduction goes by the display name, the chat header by the email.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import type { WorkflowAgent } from '#services/conversation/contract.ts';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { StackSign } from '#ui/design/stack-sign/stack-sign.tsx';
import { PersonAvatar } from '#ui/features/results/entry.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import * as styles from './agent-headers.css.ts';

const robot = '\u{1F916}';

interface Maker {
  email?: string | undefined;
  displayName?: string | undefined;
  profilePhotoUrl?: string | undefined;
}

export interface AgentIntroHeaderProps {
  title: string;
  description?: string | undefined;
  /** An emoji. */
  icon?: string | undefined;
  /** The place of the agent's colour in the palette. */
  colorIndex?: number;
  createdBy?: Maker | undefined;
}

/** Presents an agent before anything has been said to it. */
export function AgentIntroHeader({
  title,
  description,
  icon,
  colorIndex = 0,
  createdBy = {},
}: AgentIntroHeaderProps) {
  return (
    <header className={styles.introHeader}>
      <StackSign size={64} color={colorIndex}>
        {icon || robot}
      </StackSign>
      <h2 className={styles.title}>{title}</h2>
      {description && <p className={styles.description}>{description}</p>}
      <MadeBy className={styles.maker} maker={createdBy} isNamed={Boolean(createdBy.displayName)} />
    </header>
  );
}

export interface AgentChatHeaderProps {
  agent: Partial<Pick<WorkflowAgent, 'id' | 'name' | 'description' | 'icon' | 'theme'>> & {
    createdBy?: WorkflowAgent['createdBy'] | undefined;
  };
}

/** Whom the user talks to, above what has been said. */
export function AgentChatHeader({ agent }: AgentChatHeaderProps) {
  const { t } = useTranslation();
  const { name, description, icon, theme, createdBy } = agent;
  // While it is being built, its parts may still be empty.
  const isPreview = agent.id === 'preview';
  // A name of spaces counts as missing. A preview then shows the placeholder text, any other agent
  // an empty heading.
  const shownName = name?.trim() || (isPreview ? t('assistant_ai_tool_name_placeholder') : '');
  const shownDescription =
    description?.trim() || (isPreview ? t('assistant_ai_tool_description_placeholder') : '');
  // Stands in when createdBy is null or undefined. Its email isn't empty, so the maker counts as
  // named and the label tells "Unknown" rather than the library.
  const { display_name, profile_photo_url, email } = createdBy ?? {
    display_name: 'Unknown',
    email: 'unknown',
  };
  const maker = { displayName: display_name, profilePhotoUrl: profile_photo_url, email };
  // The theme holds the palette place as text: "3" gives colour 3, while a missing or non-numeric
  // one parses to NaN and becomes 0.
  return (
    <header className={styles.chatHeader}>
      <StackSign size={56} color={Number.parseInt(theme ?? '', 10) || 0}>
        {icon || robot}
      </StackSign>
      <div>
        <h2 className={joinClasses(styles.title, !name?.trim() && styles.placeholder)}>
          {shownName}
        </h2>
        {shownDescription && (
          <p
            className={joinClasses(styles.description, !description?.trim() && styles.placeholder)}
          >
            {shownDescription}
          </p>
        )}
      </div>
      <MadeBy className={styles.makerBelow} maker={maker} isNamed={Boolean(email)} />
    </header>
  );
}

interface MadeByProps {
  className: string;
  maker: Maker;
  /** The agent was made by a user, whose name is told, and not by us. */
  isNamed: boolean;
}

function MadeBy({ className, maker, isNamed }: MadeByProps) {
  const { t } = useTranslation();
  const ownEmail = useAccount()?.email;
  // Without the first check, a missing account email would equal a missing maker email, and an
  // agent of no known maker would be labelled as the user's own.
  const isOwn = Boolean(ownEmail) && ownEmail === maker.email;
  // Used only in the label of a named maker; being the user's own agent takes precedence over it.
  const name = maker.displayName || maker.email || '';
  return (
    <div className={className}>
      {(isOwn || maker.email) && <PersonAvatar size="small" person={maker} />}
      {isOwn
        ? t('created_by_you')
        : isNamed
          ? t('agent_made_by', { name })
          : t('ai_tool_library_by_vesk')}
    </div>
  );
}
