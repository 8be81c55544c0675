/*
 * Lets the user choose between three views and shows the current one as the button's icon. A
 * single table, `views`, feeds the menu items, that icon and the announced name, so an entry added
 * there reaches all three. The current value and its setter come from `useStackView`, which is
 * given the visible sections.
 */
import { LayoutList } from 'lucide-react';
import { useTranslation } from '#i18n/use-translation.ts';
import { announce } from '#ui/design/announce/announce.ts';
import { Button } from '#ui/design/button/button.tsx';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { Grid, List } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import { useStackView } from '../sections/use-stack-view.ts';
import { useVisibleSections } from '../sections/use-visible-sections.ts';
import type { StackView } from '../sections/views.ts';

/**
 * Created once for the module, so that renders share one glyph instead of making a new one each
 * time.
 */
const Mixed = createGlyph(LayoutList);

/** How the stack shows its items: as a grid, as a list, or as each section has it. */
export function SectionViewMenu() {
  const { t } = useTranslation();
  const { sections } = useVisibleSections();
  const { stackView, setStackView } = useStackView(sections);
  // Each entry holds name, glyph and label in this order, and the lookups below rely on positions
  // 1 and 2. `as const` keeps the names as literal types and the entries as tuples.
  const views = [
    ['grid', Grid, t('sections_grid_view')],
    ['list', List, t('sections_list_view')],
    ['mixed', Mixed, t('sections_mixed_view')],
  ] as const;
  return (
    <Menu.Wrapper<StackView>
      onSelection={(view) => {
        // Nothing waits for this promise, so the announcement is made at once.
        void setStackView(view);
        // Looks up the new `view`, because `stackView` still holds the old one in this render.
        // Choosing 'list' finds the second entry and takes its label.
        const viewName = views.find(([name]) => name === view)?.[2] ?? '';
        announce(t('sections_layout_view_selected', { viewName }));
      }}
    >
      {({ getTriggerProps, getContentProps }) => (
        <>
          <Button
            {...getTriggerProps()}
            variant="opacity"
            size="large"
            iconSize={18}
            withDropdownIcon
            withIconStart={
              <UIIcon src={views.find(([name]) => name === stackView)?.[1] ?? Mixed} />
            }
          >
            {t('view')}
          </Button>
          <Menu.Content {...getContentProps()} triggerOffset={8} minWidth={180}>
            <Menu.Segment>
              {views.map(([name, glyph, label]) => (
                <Menu.SelectItem
                  key={name}
                  value={name}
                  selected={stackView === name}
                  withLeftAccessory={<UIIcon src={glyph} size="small" />}
                >
                  {label}
                </Menu.SelectItem>
              ))}
            </Menu.Segment>
          </Menu.Content>
        </>
      )}
    </Menu.Wrapper>
  );
}
