/*
 * Shows the narrative and documents of one teammate at a time, with a row of avatars to switch
 * when there are several. The chosen place picks the teammate, who supplies the label, text,
 * documents, reasoning and link opener, while the expansion belongs to the outer card and is
 * shared by them all. In grid view text and documents are shortened until the user unfolds them;
 * elsewhere everything shows from the start.
 */
import { useAtomValue } from 'jotai';
import { useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { getInitials } from '#runtime/text/person-name.ts';
import { Avatar } from '#ui/design/avatar/avatar.tsx';
import { pickAvatarPalette } from '#ui/design/avatar/avatar-palette.ts';
import { SharedAvatarShape } from '#ui/design/avatar/avatar-shape.tsx';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { useIsCutOff } from '#ui/design/element/use-is-cut-off.ts';
import { People } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { LinkFavicon } from '#ui/features/stacks/entry.ts';
import { briefViewModeAtom } from '../cards/brief-state.ts';
import { teammateNameOf, teammateNarrative } from '../teammates/teammate-texts.ts';
import { BriefLink } from './brief-link.tsx';
import { reasoningAction } from './card-reasoning.tsx';
import { BriefCardShell } from './card-shell.tsx';
import { type CardViewProps, useOpenBriefLink } from './card-view.ts';
import { SeeAllButton, useExpansion } from './see-all.tsx';
import * as styles from './views.css.ts';

/** Documents in card view before the user wants to see all. */
const fewDocuments = 2;

/** What the people around the user are writing, one person at a time. */
export function TeammateDocsCard(props: CardViewProps) {
  const { t } = useTranslation();
  const { card } = props;
  // A card without teammateCards stands for its own single teammate, so the code below has one
  // path for both, and at a length of 1 the avatars stay away.
  const teammates = card.teammateCards ?? [card];
  // Holds a place and not the teammate, so that fresh data for the same place shows at once.
  const [chosen, setChosen] = useState(0);
  // The place can outlast its list when new data brings fewer teammates: place 3 in a list of two
  // falls back to the first, and an empty list to the card itself.
  const teammate = teammates[chosen] ?? teammates[0] ?? card;
  const open = useOpenBriefLink(teammate);
  // Takes the outer props, so onExpand hears of the whole card and not of the chosen teammate.
  const { isExpanded, toggle, collapse } = useExpansion(props);
  const ref = useRef<HTMLParagraphElement>(null);
  // Measures the narrative alone; whether documents are held back is told by counting them.
  const hasOverflow = useIsCutOff(ref);
  const isGrid = useAtomValue(briefViewModeAtom) === 'grid';

  const narrative = teammateNarrative(teammate);
  const items = teammate.items ?? [];
  // Counts the full list, not what is shown: of five documents a folded grid card shows two, and
  // the button still gets the count 5. With two or fewer the narrative isn't clamped either.
  const hasMore = items.length > fewDocuments;
  const shown = isGrid && !isExpanded ? items.slice(0, fewDocuments) : items;
  return (
    <BriefCardShell
      icon={<UIIcon src={People} size="small" />}
      label={teammateNameOf(teammate)}
      title={t('daily_summary_teammate_title')}
      beforeTitle={
        teammates.length > 1 && (
          <SharedAvatarShape>
            <div className={styles.faces}>
              {teammates.map((one, place) => (
                <TeammateAvatarTab
                  key={one.id}
                  name={teammateNameOf(one)}
                  email={one.people?.[0]?.email}
                  isSelected={one === teammate}
                  onSelect={() => {
                    setChosen(place);
                    // Otherwise the next person would appear unfolded. This sets the state
                    // outright, whereas toggle on a folded card would unfold it and call onExpand.
                    collapse();
                  }}
                />
              ))}
            </div>
          </SharedAvatarShape>
        )
      }
      cardActions={reasoningAction(teammate.reasoning)}
    >
      {narrative && (
        <p ref={ref} className={styles.summary} data-is-clamped={isGrid && !isExpanded && hasMore}>
          {narrative}
        </p>
      )}
      {shown.length > 0 && (
        <ul className={styles.documents}>
          {shown.map(({ url, title, iconKey }) => (
            <li key={`${url} ${title}`} className={styles.documentItem}>
              <BriefLink
                url={url}
                title={title}
                className={styles.document}
                onOpen={(link) => open(link, { iconKey, failure: 'Failed to open document URL' })}
              >
                <LinkFavicon url={url} size={16} />
                <span className={styles.cut}>{title || t('daily_summary_untitled_document')}</span>
              </BriefLink>
            </li>
          ))}
        </ul>
      )}
      {isGrid && (hasOverflow || isExpanded || hasMore) && (
        <SeeAllButton count={items.length} isExpanded={isExpanded} onToggle={toggle} />
      )}
    </BriefCardShell>
  );
}

interface TeammateAvatarTabProps {
  name: string;
  email: string | undefined;
  /**
   * Ends up as aria-pressed, which the face style also reads to draw the ring and lift the fading.
   */
  isSelected: boolean;
  onSelect: () => void;
}

/**
 * Initials alone don't tell who it is, so the name serves as tooltip and as spoken label. The
 * empty alt keeps the avatar from adding words of its own.
 */
function TeammateAvatarTab({ name, email, isSelected, onSelect }: TeammateAvatarTabProps) {
  return (
    <Tooltip title={name}>
      <StylelessButton
        aria-label={name}
        aria-pressed={isSelected}
        className={styles.face}
        onClick={onSelect}
      >
        <Avatar size="large" alt="" hasNoOutline colorPalette={pickAvatarPalette(email ?? name)}>
          {getInitials(name)}
        </Avatar>
      </StylelessButton>
    </Tooltip>
  );
}
