import { useTranslation } from '#i18n/use-translation.ts';
import { Facepile, type FacepileProps } from '#ui/design/facepile/facepile.tsx';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import type { ShownPerson } from '../shown-result.ts';
import { avatarOf, avatarTextOf, nameOf } from './person-avatar.tsx';

export interface MemberFacepileProps extends Omit<FacepileProps, 'children' | 'isInteractive'> {
  members: readonly ShownPerson[];
  itemClassName?: string;
  maxMembersToShow?: number;
  /** Larger numbers of further people show as this one and a plus sign. */
  maxNumberToShow?: number;
  /** Makes buttons of the faces. Without a person it is about those that aren't shown. */
  onAvatarClick?: ((member?: ShownPerson) => void) | undefined;
}

/** The first of some people, and how many more there are. */
export function MemberFacepile({
  members,
  itemClassName,
  maxMembersToShow = 3,
  maxNumberToShow = 99,
  onAvatarClick,
  ...others
}: MemberFacepileProps) {
  const { t } = useTranslation();
  const rest = members.length - maxMembersToShow;
  const item = { className: itemClassName, tabIndex: -1 };
  return (
    <Facepile {...others} isInteractive={onAvatarClick !== undefined}>
      {members.slice(0, maxMembersToShow).map((member) => {
        const name = nameOf(member);
        return (
          <Tooltip key={member.email || name} title={name}>
            <Facepile.Item
              {...item}
              {...avatarOf(member)}
              aria-label={name}
              onClick={onAvatarClick && (() => onAvatarClick(member))}
            >
              {avatarTextOf(member)}
            </Facepile.Item>
          </Tooltip>
        );
      })}
      {rest > 0 && (
        <Tooltip key="rest" title={t('num_others', { count: rest })}>
          <Facepile.Item
            {...item}
            aria-label={t('num_others', { count: rest })}
            colorPalette={neutral}
            onClick={onAvatarClick && (() => onAvatarClick())}
          >
            {rest > maxNumberToShow ? `${maxNumberToShow}+` : rest}
          </Facepile.Item>
        </Tooltip>
      )}
    </Facepile>
  );
}

const { Color } = designTokens;

/** The colours of a number of people. */
const neutral = { background: Color['Background Subtle'], foreground: Color['Text Subtle'] };
