/*
 * Shows a dialog with a tab for each phone system, and under it a QR code to scan and a button to
 * press. The chosen tab is the one piece of state: title and address both follow from it. The
 * address passes through the card to the code and to the button, so both lead to the same place.
 * The code is drawn as a single SVG path from the modules that the library "uqr" computes.
 */
import { useMemo, useState } from 'react';
import { encode } from 'uqr';
import { useTranslation } from '#i18n/use-translation.ts';
import { isEmployeeAccount } from '#runtime/maker-accounts.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { Tabs } from '#ui/design/tabs/tabs.tsx';
import { Title } from '#ui/design/text/title.tsx';
import { ProductGlyph } from '#ui/icons/product-glyph.tsx';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import * as styles from './mobile-app.css.ts';
import { type MobileSystem, mobileAppUrl } from './mobile-app.ts';

/** Leads to the application for phones: by their camera, or here. */
export function MobileAppDownloadModal({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation();
  // Whatever isn't a plain true, such as an answer that isn't known yet, leads to the public
  // address.
  const isEmployee = isEmployeeAccount(useAccount()) === true;
  // One value serves as selected tab and as panel id, so the single panel below always belongs to
  // the tab that is selected.
  const [system, setSystem] = useState<MobileSystem>('ios');
  return (
    <Modal
      open
      isCentered
      width="small"
      aria-label={t('navatar_mobile_app')}
      withCloseButton={t('close_modal_aria')}
      onRequestClose={onClose}
    >
      <Modal.Body>
        <Tabs
          selectedTab={system}
          onSelection={(id) => setSystem(id === 'ios' ? 'ios' : 'android')}
        >
          <Tabs.Group variant="justified" aria-label={t('navatar_mobile_app')}>
            <Tabs.Tab id="ios">{t('iphone')}</Tabs.Tab>
            <Tabs.Tab id="android">{t('android')}</Tabs.Tab>
          </Tabs.Group>
          <Tabs.Panel tabId={system}>
            <MobileAppDownloadCard
              title={t(system === 'ios' ? 'download_iphone_app' : 'download_android_app')}
              url={mobileAppUrl(system, isEmployee)}
            />
          </Tabs.Panel>
        </Tabs>
      </Modal.Body>
    </Modal>
  );
}

/**
 * The button is for those who can't scan, or who have opened the dialog on the phone itself.
 */
function MobileAppDownloadCard({ title, url }: { title: string; url: string }) {
  const { t } = useTranslation();
  return (
    <div className={styles.card}>
      <div className={styles.tiles}>
        <span className={styles.tile}>
          <ProductGlyph size={56} />
        </span>
        <span className={styles.code}>
          <QrCode text={url} />
        </span>
      </div>
      <Title tagName="h2" size="small" className={styles.title}>
        {title}
      </Title>
      <Button variant="primary" onClick={() => openExternalUrl(url)}>
        {t('open_app_store_cta')}
      </Button>
    </div>
  );
}

/**
 * Hidden from screen readers, for whom the button beside it offers the same address.
 */
function QrCode({ text }: { text: string }) {
  // No border is asked for because the tile around the code supplies the light margin with its
  // padding. Level M lets a reader recover from damage to about 15 % of the code. The result is
  // kept until the text changes.
  const rows = useMemo(() => encode(text, { ecc: 'M', border: 0 }).data, [text]);
  // Each dark module becomes a closed unit square: the one in column 3 of row 5 gives "M3
  // 5h1v1h-1z". Light modules add nothing and let the background through.
  const squares = rows.flatMap((row, y) =>
    row.map((isDark, x) => (isDark ? `M${x} ${y}h1v1h-1z` : '')),
  );
  // One unit of the view box is one module, so the code fills its tile whatever its number of
  // rows. Crisp edges keep hairlines from showing between neighbouring squares.
  return (
    <svg viewBox={`0 0 ${rows.length} ${rows.length}`} width="100%" aria-hidden="true">
      <path d={squares.join('')} fill="currentColor" shapeRendering="crispEdges" />
    </svg>
  );
}
