/*
 * Lists the teammates who have citations, with a row of chips on top that jump to their sections.
 * Chips and sections are tied by a key: each section registers its element under it, and a chip
 * looks it up to scroll there. The jump also highlights the section for a moment, until a timer
 * clears it.
 */
import { useEffect, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Chip } from '#ui/design/chip/chip.tsx';
import { usePrefersReducedMotion } from '#ui/design/theme/use-prefers-reduced-motion.ts';
import { TeammateAvatar, TeammateSection, useShownName } from './teammate-section.tsx';
import * as styles from './teammates.css.ts';
import { type BriefTeammate, teammateKeyOf } from './teammates.ts';

/** Milliseconds for which the section stands out that the user has jumped to. */
const highlightMs = 1500;

/** What the people around the user have been working on, one section each. */
export function DailyBriefingTeammates({ teammates }: { teammates: readonly BriefTeammate[] }) {
  const { t } = useTranslation();
  // Elements by teammate key. They are only needed on a click, so a ref holds them and changes
  // cause no render.
  const sections = useRef(new Map<string, HTMLElement>());
  // An object instead of the bare key, so that jumping to the same section again counts as a
  // change. After clicks at 0 and 1000 milliseconds, the highlight ends at 2500, not at 1500.
  const [highlighted, setHighlighted] = useState<{ key: string }>();
  const { hasReducedMotion } = usePrefersReducedMotion();
  useEffect(() => {
    if (!highlighted) return;
    const timer = setTimeout(() => setHighlighted(undefined), highlightMs);
    return () => clearTimeout(timer);
  }, [highlighted]);

  // Drops teammates whose citations are missing or empty. Both loops below must use this list,
  // because the position in it is part of what makes the key.
  const shown = teammates.filter(({ citations }) => citations?.length);
  if (shown.length === 0) return null;
  const jump = (key: string) => {
    // The section's margin keeps it below the row of chips, which stays in view.
    const behavior = hasReducedMotion ? 'instant' : 'smooth';
    sections.current.get(key)?.scrollIntoView({ block: 'start', behavior });
    setHighlighted({ key });
  };
  return (
    <div className={styles.teammates}>
      <nav aria-label={t('daily_briefing_jump_to_teammate')} className={styles.jumps}>
        {shown.map((teammate, position) => {
          // The same teammate and position as in the loop of sections, so both arrive at the same
          // key.
          const key = teammateKeyOf(teammate, position);
          return <JumpChip key={key} teammate={teammate} onJump={() => jump(key)} />;
        })}
      </nav>
      {shown.map((teammate, position) => {
        const key = teammateKeyOf(teammate, position);
        return (
          <TeammateSection
            key={key}
            ref={(element) => {
              // React calls the returned function when the section goes away, and also between
              // renders, as this ref function is new each time. The entry is then removed and set
              // again, and no element of a vanished section stays behind.
              if (!element) return;
              sections.current.set(key, element);
              return () => void sections.current.delete(key);
            }}
            teammate={teammate}
            isHighlighted={key === highlighted?.key}
          />
        );
      })}
    </div>
  );
}

/**
 * A component of its own because useShownName is a hook, which can't be called in a loop whose
 * length varies.
 */
function JumpChip({ teammate, onJump }: { teammate: BriefTeammate; onJump: () => void }) {
  const name = useShownName(teammate);
  return (
    <Chip onClick={onJump}>
      <Chip.AvatarAccessory>
        <TeammateAvatar teammate={teammate} name={name} />
      </Chip.AvatarAccessory>
      <Chip.Content>{name}</Chip.Content>
    </Chip>
  );
}
