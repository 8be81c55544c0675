/*
 * Shows what an agent consists of and lets it be changed in place. Icon, colour, title and summary
 * go through `saveLooks`, while instructions and knowledge have sections of their own. Nothing is
 * held here: the values shown come from `app`, so a change appears once that prop brings it.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import type { AgenticApp, AgentLooks } from '#services/agentic-apps/contract.ts';
import { AgentIconPicker } from '../looks/agent-icon-picker.tsx';
import * as styles from './builder-details.css.ts';
import { EditableText } from './editable-text.tsx';
import { InstructionsSection, type InstructionsSectionProps } from './instructions-section.tsx';
import { KnowledgeSection } from './knowledge-section.tsx';

export interface BuilderDetailsProps extends InstructionsSectionProps {
  app: AgenticApp;
  /**
   * Gets only the fields that changed. Picking just colour 0 passes `{ colorIndex: 0 }`: the test
   * is against undefined, so 0 and an empty icon count as choices.
   */
  saveLooks: (changes: Partial<AgentLooks>) => void;
}

/** What an agent is made of, to read and to change by hand. */
export function BuilderDetails({ app, saveLooks, ...instructions }: BuilderDetailsProps) {
  // Props other than `app` and `saveLooks` are handed on to the instructions as they are.
  const { t } = useTranslation();
  return (
    <div className={styles.details}>
      <div className={styles.head}>
        <AgentIconPicker
          icon={app.icon ?? ''}
          color={app.colorIndex}
          onChange={({ icon, color }) =>
            saveLooks({
              ...(icon !== undefined && { icon }),
              ...(color !== undefined && { colorIndex: color }),
            })
          }
        />
        <div className={styles.texts}>
          <EditableText
            isRequired
            className={styles.title}
            label={t('apps_v3_publish_name_label')}
            placeholder={t('apps_v3_preview_empty_title')}
            value={app.title}
            onSave={(title) => saveLooks({ title })}
          />
          <EditableText
            className={styles.summary}
            label={t('apps_v3_config_description_label')}
            placeholder={t('apps_v3_publish_description_placeholder')}
            value={app.summary}
            onSave={(summary) => saveLooks({ summary })}
          />
        </div>
      </div>
      <InstructionsSection {...instructions} />
      <KnowledgeSection appId={app.appId} attachments={app.attachments} />
    </div>
  );
}
