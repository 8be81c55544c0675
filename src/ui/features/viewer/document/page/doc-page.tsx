import { memo, useState } from 'react';
import { useIntl } from 'react-intl';
import * as styles from './page.css.ts';
import { PageLayers, type PageLayersProps } from './page-layers.tsx';

/**
 * One page. It has its size at once, and its layers when somebody wants to see it: they stay then, as its text
 * may be selected.
 */
export const DocPage = memo(function DocPage(props: PageLayersProps) {
  const { pageIndex, dimension, scale, isWanted } = props;
  const intl = useIntl();
  const [hasLayers, setHasLayers] = useState(isWanted);
  if (isWanted && !hasLayers) setHasLayers(true);
  return (
    <section
      id={`pageContainer${pageIndex + 1}`}
      className={styles.page}
      style={{ width: dimension[0] * scale, height: dimension[1] * scale }}
      data-index={pageIndex}
      aria-label={intl.formatMessage(
        { id: 'tz5Q+M', defaultMessage: 'Page {pageIndex}' },
        { pageIndex: pageIndex + 1 },
      )}
    >
      {hasLayers && <PageLayers {...props} />}
    </section>
  );
});
