import { DraftTemplate } from '#chat-model/draft-catalogue.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getTemplateTitleAndDescription } from '#typeahead/draft-presets.ts';
import { Chip } from '#ui/design/chip/chip.tsx';
import type { Glyph } from '#ui/design/icons/glyph.tsx';
import { People, Person } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import type { LogComposeEvent } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { templateTypeClickEvent } from '#ui/page/compose-analytics/compose-events.ts';
import type { AssistTemplates } from '../stores/compose-stores.ts';
import * as styles from './template-chips.css.ts';

/** How many of the built-in templates are offered at once. */
const starterCount = 7;

export interface TemplateChipsProps {
  /** Null for "from scratch"; absent while nothing is chosen. */
  currentTemplate: string | null | undefined;
  onTemplateChange: (id: string | null, name: string) => void;
  templates: AssistTemplates['templates'];
  logComposeEvent: LogComposeEvent;
  /** Shows all templates. */
  openLibrary?: ((tab: 'templates') => void) | undefined;
}

/** What a draft can be written by. */
export function TemplateChips({
  currentTemplate,
  onTemplateChange,
  templates = [],
  logComposeEvent,
  openLibrary,
}: TemplateChipsProps) {
  const { t } = useTranslation();
  const choose = (id: string | null, name: string, templateType: string, templateId?: string) => {
    logComposeEvent(
      templateTypeClickEvent({
        templateType,
        promptType: 'user_entered',
        ...(templateId && { templateId }),
      }),
    );
    onTemplateChange(id, name);
  };
  const toChip = (id: string, name: string, type: string, analyticsId: string, icon?: Glyph) => (
    <Chip
      key={id}
      {...selectedLook(id === currentTemplate)}
      onClick={() => choose(id, name, type, analyticsId)}
    >
      {icon && (
        <Chip.IconAccessory>
          <UIIcon src={icon} />
        </Chip.IconAccessory>
      )}
      <Chip.Content>{name}</Chip.Content>
    </Chip>
  );
  const own = templates.filter(({ accessType }) => accessType !== 'team');
  const team = templates.filter(({ accessType }) => accessType === 'team');
  const scratch = t('assist_templates_type_scratch');
  return (
    <div className={styles.groups}>
      <div className={styles.chips}>
        <Chip
          {...selectedLook(currentTemplate === null)}
          onClick={() => choose(null, scratch, 'start_from_scratch')}
        >
          <Chip.Content>{scratch}</Chip.Content>
        </Chip>
      </div>
      {own.length > 0 && (
        <>
          <div className={styles.caption}>{t('assist_templates_home_subtitle_your_templates')}</div>
          <div className={styles.chips}>
            {own.map(({ id, name }) => toChip(id, name, 'user_template', 'user_generated', Person))}
          </div>
        </>
      )}
      <div className={styles.caption}>{t('assist_templates_home_subtitle_starter_templates')}</div>
      <div className={styles.chips}>
        {DraftTemplate.slice(0, starterCount).map((id) =>
          toChip(id, getTemplateTitleAndDescription(id).name, 'starter_template', id),
        )}
        {openLibrary && (
          <Chip variant="transparent" onClick={() => openLibrary('templates')}>
            <Chip.Content>{t('assist_templates_home_view_more')}</Chip.Content>
          </Chip>
        )}
      </div>
      {team.length > 0 && (
        <>
          <div className={styles.caption}>
            {t('assist_templates_home_subtitle_company_templates')}
          </div>
          <div className={styles.chips}>
            {team.map(({ id, name }) =>
              toChip(id, name, 'company_template', 'user_generated', People),
            )}
          </div>
        </>
      )}
    </div>
  );
}

/** What is chosen has a blue outline, as everywhere. */
function selectedLook(isSelected: boolean) {
  return {
    isSelected,
    variant: isSelected ? 'attention' : 'standard',
    selectedStyle: 'stroke',
  } as const;
}
