import { useMemo, useRef } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import type { DetailItem } from '#stack-model/detail/detail-entry.ts';
import { linksBySection, reuseUnchangedLists } from '#stack-model/detail/section-list.ts';
import { defaultSectionId } from '#stack-model/sections.ts';
import { useCurrentStackItems, useStackSections } from '#ui/features/stacks/entry.ts';
import { ItemBoard } from '../items/item-board.tsx';
import { SectionItems } from '../items/section-items.tsx';
import { useStackPage } from '../page/stack-page-context.ts';
import * as styles from './stack-sections.css.ts';
import { useColumns } from './use-columns.ts';

const noItems: readonly DetailItem[] = [];

/** The sections of the page's stack with their items. */
export function StackSections() {
  const { t } = useTranslation();
  const { shareId, mayEdit } = useStackPage();
  const { allSections = [] } = useStackSections(shareId);
  const items = useCurrentStackItems();
  const ref = useRef<HTMLDivElement>(null);
  const columns = useColumns(ref);

  const previous = useRef<ReadonlyMap<string, readonly DetailItem[]>>(undefined);
  const itemsBySection = useMemo(() => {
    const next = linksBySection(items ?? noItems, allSections);
    previous.current = reuseUnchangedLists(previous.current, next, (item) => item.api_file_id);
    return previous.current;
  }, [items, allSections]);
  const itemsOf = (id: string | undefined) => itemsBySection.get(id ?? '') ?? noItems;

  return (
    <div ref={ref}>
      <ItemBoard sections={allSections}>
        {({ selected, activeId }) =>
          allSections.map(({ id = '', title = '', layout }) => {
            const sectionItems = itemsOf(id);
            if (id === defaultSectionId && sectionItems.length === 0) return null;
            return (
              <section key={id} className={styles.section}>
                {id !== defaultSectionId && (
                  <div className={styles.head}>
                    <h2 className={styles.title}>{title}</h2>
                    <span className={styles.count}>
                      {t('num_items', { count: sectionItems.length })}
                    </span>
                  </div>
                )}
                <SectionItems
                  sectionId={id}
                  title={title}
                  items={sectionItems}
                  view={layout?.['.tag'] === 'stack_section_grid' ? 'grid' : 'list'}
                  columns={columns}
                  selected={selected}
                  activeId={activeId}
                  mayEdit={mayEdit}
                />
              </section>
            );
          })
        }
      </ItemBoard>
    </div>
  );
}
