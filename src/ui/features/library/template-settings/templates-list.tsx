/*
 * Draws the searchable list of templates, split into groups by whose they are, with a button above
 * it for a new one. The search text is the only state here; which template is selected or current
 * comes from the owner, and clicks go back to it as ids. On each render the templates are first
 * narrowed by the search, and what is left is then dealt out to the groups, each of which draws
 * its own rows.
 */
import { useState } from 'react';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Check, Search } from '#ui/design/icons/component-glyphs.ts';
import { Edit, Plus } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import { filterLibraryItems, isBuiltInItem, type LibraryTemplate } from '../items/library-item.ts';
import * as styles from './templates-list.css.ts';

export interface TemplatesListProps {
  templates: readonly LibraryTemplate[];
  /** The template that is looked at. */
  selectedId: string | undefined;
  /** The template that the draft is written by. */
  currentId: string | undefined;
  onSelect: (id: string) => void;
  onCreate: () => void;
  onEdit: (id: string) => void;
}

/**
 * The groups appear in this order. Each test is run by itself on the full search result, so the
 * tests have to exclude each other and cover all templates between them: one that passes two tests
 * would be listed twice, and one that passes none would not be listed at all.
 */
const groups: readonly {
  title: PlainMessageKey;
  includes: (template: LibraryTemplate) => boolean;
}[] = [
  {
    title: 'assist_templates_home_subtitle_your_templates',
    includes: ({ accessType }) => accessType === 'individual',
  },
  {
    title: 'assist_templates_home_subtitle_company_templates',
    includes: ({ accessType }) => accessType === 'team',
  },
  { title: 'assist_templates_home_subtitle_starter_templates', includes: isBuiltInItem },
];

/** All templates by whose they are. */
export function TemplatesList({
  templates,
  selectedId,
  currentId,
  onSelect,
  onCreate,
  onEdit,
}: TemplatesListProps) {
  const { t } = useTranslation();
  // Lives as long as the list is mounted. In a narrow window the settings dialog takes the list
  // away while a template is shown, so the search is empty again on the way back, and the input
  // takes the focus anew.
  const [query, setQuery] = useState('');
  // The empty `filters` sets no limit by source, as the groups below do the sorting by owner.
  const found = filterLibraryItems(templates, { query, filters: [] });
  return (
    <>
      <div className={styles.head}>
        <TextInput.Container>
          <TextInput.Accessory position="start">
            <UIIcon src={Search} size="small" aria-label={t('icon_for_search')} />
          </TextInput.Accessory>
          <TextInput.Input
            autoFocus
            size={12}
            aria-label={t('assist_template_search')}
            placeholder={t('assist_template_search')}
            value={query}
            onChange={(event) => setQuery(event.target.value)}
          />
        </TextInput.Container>
        <Button
          variant="filled"
          withIconStart={<UIIcon src={Plus} size="small" />}
          onClick={onCreate}
        >
          {t('assist_template_create')}
        </Button>
      </div>
      <div className={styles.groups}>
        {found.length === 0 && (
          <p className={styles.nothing} role="status">
            {t('assist_template_no_results')}
          </p>
        )}
        {groups.map(({ title, includes }) => {
          const members = found.filter(includes);
          // A group without members leaves no heading behind. If a search matches two company
          // templates and nothing else, one section with two rows is drawn; if it matches nothing,
          // all three groups vanish and the status text stands alone.
          if (members.length === 0) return null;
          return (
            <section key={title} aria-label={t(title)}>
              <h3 className={styles.groupTitle}>{t(title)}</h3>
              <ul className={styles.group}>
                {members.map((template) => (
                  <TemplateRow
                    key={template.id}
                    template={template}
                    isSelected={template.id === selectedId}
                    isCurrent={template.id === currentId}
                    onSelect={() => onSelect(template.id)}
                    onEdit={() => onEdit(template.id)}
                  />
                ))}
              </ul>
            </section>
          );
        })}
      </div>
    </>
  );
}

/**
 * The callbacks take no id, because the list has already bound that of the template.
 */
interface TemplateRowProps {
  template: LibraryTemplate;
  /**
   * Being looked at and being used for the draft are separate: a row can be both, either or
   * neither. This one sets the background and `aria-pressed`, while `isCurrent` adds the check
   * mark.
   */
  isSelected: boolean;
  isCurrent: boolean;
  onSelect: () => void;
  onEdit: () => void;
}

/**
 * The name and the pencil are two buttons side by side, since a button may not contain another
 * one, and so editing does not select the row as well. The pencil needs both conditions: the
 * template is owned, and it is not a built-in one. React writes the boolean in `data-is-selected`
 * as the text "true" or "false", which is what the style matches.
 */
function TemplateRow({ template, isSelected, isCurrent, onSelect, onEdit }: TemplateRowProps) {
  const { t } = useTranslation();
  return (
    <li className={styles.row} data-is-selected={isSelected}>
      <StylelessButton className={styles.name} aria-pressed={isSelected} onClick={onSelect}>
        {template.name}
      </StylelessButton>
      {template.isOwned && !isBuiltInItem(template) && (
        <IconButton
          variant="borderless"
          size="small"
          aria-label={t('ai_tool_library_edit_template')}
          onClick={onEdit}
        >
          <UIIcon src={Edit} />
        </IconButton>
      )}
      {isCurrent && (
        <UIIcon src={Check} size="small" aria-label={t('assist_template_selected_label')} />
      )}
    </li>
  );
}
