/*
 * Draws the button and menu with which the user turns comparing on and picks what answers on the
 * left and on the right. All choices go into the stored `compareModeAtom`, and the menu is drawn
 * from it, so there is no second copy to keep in step. `useSideOptions` supplies what can be
 * picked. Stored ids that are no longer among those options are replaced after rendering, but not
 * before the options are known.
 */
import { useAtom } from 'jotai';
import { Columns2 } from 'lucide-react';
import { useEffect } from 'react';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { useMediaQuery } from '#ui/design/breakpoints/media-queries.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { useAgentOptions } from '#ui/features/pickers/entry.ts';
import { useFeatureFlagsLoaded } from '#ui/page/flags/flag-store.ts';
import { useAvailableModels, useSelectedModel } from '../preferences/chat-preferences.ts';
import * as styles from './compare-control.css.ts';
import { type ComparedChoice, compareModeAtom, type SideChoices } from './compare-mode.ts';

const SideBySide = createGlyph(Columns2);

/**
 * A row in the menu of one side.
 */
interface Option {
  /** Undefined for whatever the picker says. */
  id: string | undefined;
  name: string;
  description?: string;
}

/** Has every question answered twice, by two models or two agents. */
export function CompareControl() {
  const { t } = useTranslation();
  const [mode, setMode] = useAtom(compareModeAtom);
  const { by } = mode;
  const { options, areKnown } = useSideOptions();
  const selectedModel = useSelectedModel() ?? '';
  const label = t('compare_mode_test_two_responses');

  // Turning the mode off or changing between models and agents touches only `by`. Both pairs stay
  // stored, so coming back to one finds the sides as they were left. A pair is made up only when
  // there is none yet.
  const switchTo = (choice: ComparedChoice | undefined) => {
    const known = choice && mode[choice];
    if (!choice || known) return setMode({ ...mode, by: choice });
    // The picker's choice against another one: two of the same are hardly what was meant.
    const picked = choice === 'model' ? selectedModel : '';
    // Skips the entries with an undefined or empty id. With model `a` selected and `a`, `b` on
    // offer, the stored pair is `[undefined, 'b']`: the left follows the picker and the right is
    // fixed. If nothing else is on offer, both sides follow the picker.
    const other = options[choice].find(({ id }) => id && id !== picked);
    setMode({ ...mode, by: choice, [choice]: [undefined, other?.id] });
  };
  const chosen = by && mode[by];
  // Maps each stored id to itself if it is still on offer and otherwise to undefined, which means
  // the picker's choice. With only `a` left, `['a', 'x']` becomes `['a', undefined]`.
  const offered = by && chosen?.map((id) => options[by].find((it) => it.id === id)?.id);
  // Without `areKnown`, a model list that is still loading would make stored models look gone, and
  // the user's choice would be overwritten.
  const isGone = areKnown && offered?.some((id, side) => id !== chosen?.[side]);
  // Runs after each render, as it has no dependencies, but writes only while an id is gone. The
  // repaired pair matches the options, so the render that follows writes nothing and there is no
  // loop.
  useEffect(() => {
    // Otherwise somebody would be asked whom the menu doesn't show.
    if (by && isGone) setMode({ ...mode, [by]: offered });
  });
  // Undefined stands for off. It equals `by` while the mode is off, so that row is then the
  // selected one.
  const choices: [ComparedChoice | undefined, PlainMessageKey][] = [
    [undefined, 'compare_mode_off'],
    ['model', 'compare_mode_model'],
    ['agent', 'compare_mode_agent'],
  ];
  return (
    <Menu.Wrapper closeOnSelection={false}>
      {({ getTriggerProps, getContentProps, closeMenu }) => (
        <>
          <Tooltip title={label}>
            <IconButton
              variant="transparent"
              shape="circular"
              aria-label={label}
              data-is-on={by !== undefined}
              className={styles.trigger}
              {...getTriggerProps()}
            >
              <UIIcon src={SideBySide} width={18} height={18} />
            </IconButton>
          </Tooltip>
          <Menu.Content {...getContentProps()} placement="bottom-start" minWidth={264}>
            <Menu.Segment withLabel={label}>
              {choices.map(([choice, nameKey]) => (
                <Menu.SelectItem
                  key={nameKey}
                  value={choice}
                  selected={choice === by}
                  onClick={() => {
                    switchTo(choice);
                    // Nothing more is to be chosen.
                    if (!choice) closeMenu();
                  }}
                >
                  {t(nameKey)}
                </Menu.SelectItem>
              ))}
            </Menu.Segment>
            {by && (
              <Menu.Segment>
                {([0, 1] as const).map((side) => (
                  <SideSubmenu
                    key={side}
                    label={t(sideKeys[by][side])}
                    options={options[by]}
                    chosen={mode[by]?.[side]}
                    onChoose={(id) => {
                      // Only the side of this submenu changes: with `['a', 'b']` stored, choosing
                      // `c` on the right gives `['a', 'c']`. A missing pair counts as two
                      // undefined sides.
                      const [left, right] = mode[by] ?? [];
                      const next: SideChoices = side === 0 ? [id, right] : [left, id];
                      setMode({ ...mode, [by]: next });
                    }}
                  />
                ))}
              </Menu.Segment>
            )}
          </Menu.Content>
        </>
      )}
    </Menu.Wrapper>
  );
}

/**
 * Position 0 is the left side and 1 the right, as in `SideChoices`. The `satisfies` clause makes
 * the compiler ask for labels when another kind of choice is added, yet keeps the exact keys for
 * `t`.
 */
const sideKeys = {
  model: ['compare_mode_left_model', 'compare_mode_right_model'],
  agent: ['compare_mode_left_agent', 'compare_mode_right_agent'],
} as const satisfies Record<ComparedChoice, readonly PlainMessageKey[]>;

interface SideSubmenuProps {
  label: string;
  options: readonly Option[];
  chosen: string | undefined;
  onChoose: (id: string | undefined) => void;
}

function SideSubmenu({ label, options, chosen, onChoose }: SideSubmenuProps) {
  // On narrow windows the submenu opens above its trigger rather than to the right of it.
  const isNarrow = useMediaQuery('(max-width: 700px)');
  // An id that isn't on offer falls back to the first option, the one that follows the picker. The
  // trigger's text and the selected row both use this result, so they agree even before the stored
  // choice has been repaired.
  const shown = options.find(({ id }) => id === chosen) ?? options[0];
  return (
    <Menu.Submenu
      closeOnSelection={false}
      placement={isNarrow ? 'top-start' : 'right-start'}
      withTriggerContent={
        <span className={styles.side}>
          {label}
          <span className={styles.choice}>{shown?.name}</span>
        </span>
      }
    >
      <Menu.Segment withLabel={label}>
        {options.map(({ id, name, description }) => (
          <Menu.SelectItem
            key={id ?? 'as-picked'}
            value={id}
            selected={id === shown?.id}
            withSubtitle={description}
            onClick={() => onChoose(id)}
          >
            {name}
          </Menu.SelectItem>
        ))}
      </Menu.Segment>
    </Menu.Submenu>
  );
}

/**
 * Builds the rows for both kinds of choice. The entry without an id has to stay first in each
 * list, because `SideSubmenu` falls back to it.
 */
function useSideOptions(): { options: Record<ComparedChoice, Option[]>; areKnown: boolean } {
  const { t } = useTranslation();
  const { availableModels, isLoading, isError } = useAvailableModels();
  const { models } = availableModels;
  const { agents } = useAgentOptions();
  const areFlagsLoaded = useFeatureFlagsLoaded();
  // Undefined and the empty id are different rows: the first follows the picker, the second asks
  // for no particular model. An agent that comes without an id gets the empty one too, which
  // `chooseAnswerers` turns into an answerer without agents.
  const options = {
    model: [
      { id: undefined, name: t('compare_mode_synced_with_model_picker') },
      {
        id: '',
        name: t('chat_control_default_model_label'),
        description: t('chat_control_default_model_description'),
      },
      ...models.map(({ id, displayName: name, description }) => ({ id, name, description })),
    ],
    agent: [
      { id: undefined, name: t('compare_mode_synced_with_agent_picker') },
      ...agents.map(({ id = '', displayName: name, description }) => ({ id, name, description })),
    ],
  };
  // Stays false when the models failed to load, so an error doesn't cost the user the stored
  // choice of models.
  return { options, areKnown: areFlagsLoaded && !isLoading && !isError };
}
