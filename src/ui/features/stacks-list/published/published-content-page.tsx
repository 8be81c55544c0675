/*
 * Puts two lists under one title, the published stacks and the verifications, and switches between
 * them with tabs. The selected tab lives in this component's state, so the page opens on the
 * stacks each time it is mounted.
 */
import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Tabs } from '#ui/design/tabs/tabs.tsx';
import { Title } from '#ui/design/text/title.tsx';
import { useWindowTitle } from '#ui/features/stacks/entry.ts';
import * as styles from './published-content.css.ts';
import { PublishedStacksTab } from './published-stacks-tab.tsx';
import { VerificationsTab } from './verifications-tab.tsx';

/**
 * Each id ties a tab to its panel and is also what `selectedTab` is compared with, so the two must
 * differ.
 */
const stacksTab = 'published-stacks';
const verificationsTab = 'published-verifications';

/** For administrators: what the whole company sees, and what somebody vouches for. */
export function PublishedContentPage() {
  const { t } = useTranslation();
  // Only the selected tab has its content mounted. Going to the other tab and back starts the
  // first one afresh, for instance with the stacks sorted by date again.
  const [selectedTab, setSelectedTab] = useState(stacksTab);
  useWindowTitle(t('published_content_title'));
  return (
    <div className={styles.page}>
      <Title tagName="h1" size="large" weightVariant="emphasized">
        {t('published_content_title')}
      </Title>
      <Tabs selectedTab={selectedTab} onSelection={setSelectedTab}>
        <Tabs.Group aria-label={t('published_content_title')}>
          <Tabs.Tab id={stacksTab}>{t('published_content_tab_title_stacks')}</Tabs.Tab>
          <Tabs.Tab id={verificationsTab}>
            {t('published_content_tab_title_verifications')}
          </Tabs.Tab>
        </Tabs.Group>
        <Tabs.Panel tabId={stacksTab}>
          {selectedTab === stacksTab && <PublishedStacksTab />}
        </Tabs.Panel>
        <Tabs.Panel tabId={verificationsTab}>
          {selectedTab === verificationsTab && <VerificationsTab />}
        </Tabs.Panel>
      </Tabs>
    </div>
  );
}
