import { useState } from 'react';
import { useNavigate } from 'react-router';
import { useTranslation } from '#i18n/use-translation.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Sparkles } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Select } from '#ui/design/select/select.tsx';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { AgentsGrid } from './agents-grid.tsx';
import * as styles from './agents-route-page.css.ts';

/** The studio, for those who have it. */
export function AgentsRoutePage() {
  return useFeatureEnabled('vesk_assist_2025_03_11_workflow_agents_tool') && <Studio />;
}

function Studio() {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const [filter, setFilter] = useState<'all' | 'own'>('all');
  return (
    <div className={styles.page}>
      <h1 className={styles.title}>{t('agent_studio_page_title')}</h1>
      <p className={styles.subtitle}>{t('agent_studio_subtitle')}</p>
      {/* The new agent begins with the wish itself: this line grows into the whole prompt there. */}
      <StylelessButton className={styles.wish} onClick={() => void navigate('/agents/create')}>
        <UIIcon src={Sparkles} size="small" className={styles.sign} />
        {t('apps_v3_omnibox_input_placeholder')}
      </StylelessButton>
      <div className={styles.bar}>
        <Select
          id="agents-filter"
          aria-label={t('agent_studio_nav_label')}
          value={filter}
          onChange={(value) => setFilter(value === 'own' ? 'own' : 'all')}
        >
          <Select.Option value="all">{t('agent_studio_filter_all_agents')}</Select.Option>
          <Select.Option value="own">{t('agent_studio_filter_your_agents')}</Select.Option>
        </Select>
      </div>
      <AgentsGrid filter={filter} />
    </div>
  );
}
