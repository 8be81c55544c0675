/*
 * Draws the choice of what to write a draft by: from scratch, the user's own templates, starter
 * templates and the team's. The parent holds the selection; a click is logged and then handed up,
 * and the chip is marked once `currentTemplate` comes back changed. While the templates are
 * undefined they count as empty, so just scratch and the starters show.
 */
import { DraftTemplate } from '#chat-model/draft-catalogue.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import type { AssistCustomTemplate } from '#services/compose/contract.ts';
import { getTemplateTitleAndDescription } from '#typeahead/draft-presets.ts';
import { Chip } from '#ui/design/chip/chip.tsx';
import { OptionChip } from '#ui/design/chip/option-chip.tsx';
import type { Glyph } from '#ui/design/icons/glyph.tsx';
import { People, Person } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import type { LogComposeEvent } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { templateTypeClickEvent } from '#ui/page/compose-analytics/compose-events.ts';
import type { AssistTemplates } from '../stores/compose-stores.ts';
import * as styles from './template-chips.css.ts';

/** How many templates of a kind are offered at once. The library has the others. */
const mostChips = 7;

export interface TemplateChipsProps {
  /** Null for "from scratch"; absent while nothing is chosen. */
  currentTemplate: string | null | undefined;
  /**
   * The id is null for "from scratch"; the name is the text on the chip.
   */
  onTemplateChange: (id: string | null, name: string) => void;
  templates: AssistTemplates['templates'];
  logComposeEvent: LogComposeEvent;
  /** Opens the library, which has all templates. */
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
  // Without a `templateId`, as for "from scratch", the event has no such field at all, rather than
  // an undefined one.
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
  // `analyticsId` goes to the log alone. Starter templates pass their own id there, while own and
  // team templates all pass `user_generated`, so their ids stay out of the event.
  const toChip = (id: string, name: string, type: string, analyticsId: string, icon?: Glyph) => (
    <OptionChip
      key={id}
      isSelected={id === currentTemplate}
      onClick={() => choose(id, name, type, analyticsId)}
    >
      {icon && (
        <Chip.IconAccessory>
          <UIIcon src={icon} />
        </Chip.IconAccessory>
      )}
      <Chip.Content>{name}</Chip.Content>
    </OptionChip>
  );
  const toChips = (all: readonly AssistCustomTemplate[], type: string, icon: Glyph) => {
    // Without a library there is no other way to reach the rest, so nothing is cut.
    const shown = openLibrary ? findNewest(all, currentTemplate) : all;
    // With 10 templates, 7 are shown and the chip says +3. If an older one is chosen it is shown
    // as well, which makes 8 and +2.
    const restCount = all.length - shown.length;
    return (
      <div className={styles.chips}>
        {shown.map(({ id, name }) => toChip(id, name, type, 'user_generated', icon))}
        {openLibrary && restCount > 0 && (
          <Chip
            variant="transparent"
            aria-label={t('assist_templates_home_view_more')}
            onClick={() => openLibrary('templates')}
          >
            <Chip.Content>+{restCount}</Chip.Content>
          </Chip>
        )}
      </div>
    );
  };
  // A template without an `accessType` counts as the user's own, so each one lands in exactly one
  // of the two groups.
  const own = templates.filter(({ accessType }) => accessType !== 'team');
  const team = templates.filter(({ accessType }) => accessType === 'team');
  const scratch = t('assist_templates_type_scratch');
  return (
    <div className={styles.groups}>
      <div className={styles.chips}>
        <OptionChip
          isSelected={currentTemplate === null}
          onClick={() => choose(null, scratch, 'start_from_scratch')}
        >
          <Chip.Content>{scratch}</Chip.Content>
        </OptionChip>
      </div>
      {own.length > 0 && (
        <>
          <div className={styles.caption}>{t('assist_templates_home_subtitle_your_templates')}</div>
          {toChips(own, 'user_template', Person)}
        </>
      )}
      <div className={styles.caption}>{t('assist_templates_home_subtitle_starter_templates')}</div>
      <div className={styles.chips}>
        {DraftTemplate.slice(0, mostChips).map((id) =>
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
          {toChips(team, 'company_template', People)}
        </>
      )}
    </div>
  );
}

/** In their order, with the chosen one. */
function findNewest(
  templates: readonly AssistCustomTemplate[],
  chosenId: string | null | undefined,
): AssistCustomTemplate[] {
  // A missing `createdAt` counts as 0 and so as oldest. `toSorted` gives a new array, which leaves
  // the caller's order as it was for the filter below.
  const newest = new Set(
    templates.toSorted((a, b) => (b.createdAt ?? 0) - (a.createdAt ?? 0)).slice(0, mostChips),
  );
  // Filtering the original list, not the sorted one, keeps chips in their given places. The chosen
  // template stays visible however old it is, and appears once even if it is among the newest.
  return templates.filter((template) => newest.has(template) || template.id === chosenId);
}
