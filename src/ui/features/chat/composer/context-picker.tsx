/*
 * Shows where the assistant searches as a chip and lets the user change it in a menu. The message
 * options of the chat are the only source of the current target: a choice is written there through
 * useKeptTarget, which also remembers it for the conversation, and the chip follows from the next
 * render. One list supplies the menu rows, the chip and the targets that can be restored.
 */
import { Library } from 'lucide-react';
import { memo } from 'react';
import type { SearchParams } from '#chat-model/post-message.ts';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Chip } from '#ui/design/chip/chip.tsx';
import { createGlyph, type Glyph } from '#ui/design/icons/glyph.tsx';
import { Globe, Paperclip } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import type { Chat } from '../chat-part.ts';
import * as styles from './chat-composer.css.ts';
import { useKeptTarget } from './use-kept-target.ts';

const Everything = createGlyph(Library);

type SearchTarget = SearchParams['searchTarget'];

interface Context {
  /**
   * Its case tells the contexts apart, so no two entries may share one.
   */
  target: SearchTarget;
  icon: Glyph;
  labelKey: PlainMessageKey;
  descriptionKey: PlainMessageKey;
}

/**
 * The type demands at least one entry, so that contexts[0] is sure to exist. The order matters
 * beyond the menu: the first entry is shown when nothing is set, and useKeptTarget takes it as the
 * default, for which it forgets what was kept instead of storing it.
 */
const contexts: readonly [Context, ...Context[]] = [
  {
    target: { case: 'veskSearch', value: { appFilter: '' } },
    icon: Everything,
    labelKey: 'context_picker_vesk_search_label',
    descriptionKey: 'context_picker_vesk_search_description',
  },
  {
    target: { case: 'noSearch', value: {} },
    icon: Paperclip,
    labelKey: 'context_picker_no_search_label',
    descriptionKey: 'context_picker_no_search_description',
  },
  {
    target: { case: 'webSearch', value: {} },
    icon: Globe,
    labelKey: 'context_picker_web_search_label',
    descriptionKey: 'context_picker_web_search_description',
  },
];

/**
 * Made once for the module, because useKeptTarget has this array among the dependencies of its
 * effect. A new array in each render would run the effect, and with it the reading of the kept
 * target, each time.
 */
const targets = contexts.map(({ target }) => target);

/** Where the assistant may look for its answers. */
export const ContextPicker = memo(function ContextPicker({ chat }: { chat: Chat }) {
  const { t } = useTranslation();
  // Only the case is read, as the options may hold a target object other than the ones listed
  // here.
  const target = chat.messageOptions.searchParams?.searchTarget.case;
  const choose = useKeptTarget(chat, targets);
  // With "webSearch" the globe entry is found; with no target, or one that isn't listed, the first
  // entry stands in the chip. The result is always an element of contexts, so the menu can mark
  // the selected row by identity.
  const chosen = contexts.find((context) => context.target.case === target) ?? contexts[0];
  return (
    <Menu.Wrapper<SearchTarget>
      onSelection={choose}
      onToggle={({ isOpen }) => {
        // Enter sends what is written there, and what comes next chooses nothing here.
        if (!isOpen) chat.focusInput();
      }}
    >
      {({ getTriggerProps, getContentProps }) => (
        <>
          <Chip
            size="medium"
            variant="transparent"
            withDropdownIcon
            aria-label={t(chosen.labelKey)}
            {...getTriggerProps()}
          >
            <Chip.IconAccessory>
              <UIIcon src={chosen.icon} />
            </Chip.IconAccessory>
            <Chip.Content className={styles.label}>{t(chosen.labelKey)}</Chip.Content>
          </Chip>
          <Menu.Content {...getContentProps()} placement="bottom-start" minWidth={304}>
            <Menu.Segment>
              {contexts.map((context) => (
                <Menu.SelectItem
                  key={context.labelKey}
                  value={context.target}
                  selected={context === chosen}
                  withLeftAccessory={
                    <UIIcon src={context.icon} size="small" className={styles.quiet} />
                  }
                  withSubtitle={t(context.descriptionKey)}
                >
                  {t(context.labelKey)}
                </Menu.SelectItem>
              ))}
            </Menu.Segment>
          </Menu.Content>
        </>
      )}
    </Menu.Wrapper>
  );
});
