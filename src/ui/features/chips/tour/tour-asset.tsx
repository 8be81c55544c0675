import { AlignLeft, AlignRight, Bold, Italic, List, Underline } from 'lucide-react';
import { useEffect, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { Search } from '#ui/design/icons/component-glyphs.ts';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { ArrowUp } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { StackSign } from '#ui/design/stack-sign/stack-sign.tsx';
import { ThemeProvider } from '#ui/design/theme/theme-provider.tsx';
import { usePrefersReducedMotion } from '#ui/design/theme/use-prefers-reduced-motion.ts';
import * as styles from './tour-asset.css.ts';
import { useTourTypewriter } from './typing.ts';

export type TourBeat = 'chat' | 'write' | 'organize';

const pictures = { chat: SearchCard, write: DocumentCard, organize: StackCards };

/** A moving picture of what a step of the tour is about. */
export function TourAsset({ beat }: { beat: TourBeat }) {
  const Picture = pictures[beat];
  return (
    // It is drawn on light paper, whatever the mode.
    <ThemeProvider mode="bright">
      {({ getThemeProps }) => {
        const { className, style } = getThemeProps();
        return (
          <div className={joinClasses(className, styles.stage({ beat }))} style={style}>
            <Picture />
          </div>
        );
      }}
    </ThemeProvider>
  );
}

function SearchCard() {
  const { t } = useTranslation();
  const { displayText, showCursor, isPromptText } = useTourTypewriter({
    placeholder: t('omnibox_smart_chips_tour_asset_search_placeholder'),
    prompts: [
      t('omnibox_smart_chips_tour_asset_search_prompt1'),
      t('omnibox_smart_chips_tour_asset_search_prompt2'),
      t('omnibox_smart_chips_tour_asset_search_prompt3'),
    ],
    typeSpeedMs: 55,
    deleteSpeedMs: 35,
    active: true,
  });
  return (
    <div className={styles.card} aria-hidden="true">
      <div className={styles.input} data-active={isPromptText}>
        <UIIcon src={Search} width={12} height={12} />
        <span>
          {displayText}
          {showCursor && <span className={styles.cursor} />}
        </span>
      </div>
      <div className={styles.toolbar}>
        <span className={styles.send}>
          <UIIcon src={ArrowUp} width={10} height={10} />
        </span>
      </div>
    </div>
  );
}

const tools = [
  [Bold, Italic, Underline],
  [AlignLeft, AlignRight, List],
].map((group) => group.map(createGlyph));

/** A sample, in the language of the sample project. */
const document = {
  title: 'Moon Labs Project Plan',
  heading: 'Project Overview',
  body: 'This plan introduces the Moon Labs project. It describes the scope of the work and our approach, lists the milestones until the launch next autumn, names who is responsible for each part, and explains how the team reports its progress, decides on changes, and keeps risks and costs under control.',
};

function DocumentCard() {
  const { title, heading, body } = document;
  const headingStart = title.length + 1;
  const bodyStart = headingStart + heading.length + 1;
  const length = useWrittenLength(bodyStart, bodyStart + body.length);
  const part = length < headingStart ? 'title' : length < bodyStart ? 'heading' : 'body';
  const cursor = length < bodyStart + body.length && <span className={styles.cursor} />;
  return (
    <div className={styles.document} aria-hidden="true">
      <div className={styles.tools}>
        {tools.map((group, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: they keep their places
          <span key={index} className={styles.toolGroup}>
            {group.map((icon) => (
              <UIIcon key={icon.displayName} src={icon} width={10} height={10} />
            ))}
          </span>
        ))}
      </div>
      <div className={styles.documentTitle}>
        {title.slice(0, length)}
        {part === 'title' && cursor}
      </div>
      <div className={styles.documentHeading}>
        {heading.slice(0, Math.max(0, length - headingStart))}
        {part === 'heading' && cursor}
      </div>
      <div>
        {body.slice(0, Math.max(0, length - bodyStart))}
        {part === 'body' && cursor}
      </div>
    </div>
  );
}

const writingStartMs = 800;
const titlePace = { letters: 1, ms: 25 };
const bodyPace = { letters: 3, ms: 18 };

/** How many letters are there, those of the body faster. All at once for who wants less motion. */
function useWrittenLength(bodyStart: number, end: number): number {
  const { hasReducedMotion } = usePrefersReducedMotion();
  const [length, setLength] = useState(0);
  useEffect(() => {
    if (hasReducedMotion || length >= end) return;
    const { letters, ms } = length < bodyStart ? titlePace : bodyPace;
    const timer = setTimeout(
      () => setLength(Math.min(end, length + letters)),
      length === 0 ? writingStartMs : ms,
    );
    return () => clearTimeout(timer);
  }, [hasReducedMotion, length, bodyStart, end]);
  return hasReducedMotion ? end : length;
}

const stacks = [
  { color: 4, sign: '📐', lines: [52, 36] },
  { color: 1, sign: '🌊', lines: [64, 44] },
  { color: 6, sign: '🚀', lines: [48, 58] },
];

function StackCards() {
  const { t } = useTranslation();
  return (
    <div
      role="img"
      aria-label={t('omnibox_smart_chips_tour_asset_stacks_alt')}
      className={styles.stacks}
    >
      {stacks.map(({ color, sign, lines }) => (
        <div key={sign} className={styles.stack}>
          <StackSign color={color} size={32}>
            {sign}
          </StackSign>
          {lines.map((width) => (
            <span key={width} className={styles.textLine} style={{ width }} />
          ))}
        </div>
      ))}
    </div>
  );
}
