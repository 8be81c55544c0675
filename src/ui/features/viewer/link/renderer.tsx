import { ExternalLink, Link2 } from 'lucide-react';
import { useEffect } from 'react';
import { useIntl } from 'react-intl';
import { Button } from '#ui/design/button/button.tsx';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { useOpenLink } from '../controls/use-open-link.ts';
import { useFetchFailure } from '../errors/use-fetch-failure.ts';
import { useLogDownloadStep, useRenderSucceededReporter } from '../logging/use-lifecycle-log.ts';
import type { RendererProps } from '../preview/renderer-props.ts';
import { ViewerLoading } from '../preview/viewer-loading.tsx';
import { linkFileQuery } from '../queries/link-file-query.ts';
import * as styles from './link-card.css.ts';

const OpenGlyph = createGlyph(ExternalLink);

/** A file that holds no more than a link: a card with the way there. */
export function Renderer(props: RendererProps) {
  const { previewKey, previewMetadata, previewSessionId, setLocalError, fileMetadata } = props;
  const { data, error } = linkFileQuery.useQuery({ previewKey, previewMetadata });
  useLogDownloadStep(previewSessionId, data !== undefined);
  useFetchFailure(error, setLocalError);
  const report = useRenderSucceededReporter(previewSessionId, props.onRenderSucceeded);
  if (data === undefined) return <ViewerLoading />;
  return <LinkCard name={fileMetadata.file_name} target={data} onShown={report} />;
}

interface LinkCardProps {
  name: string;
  /** "" when the file is broken. */
  target: string;
  onShown: () => void;
}

function LinkCard({ name, target, onShown }: LinkCardProps) {
  const intl = useIntl();
  const openLink = useOpenLink();
  useEffect(onShown, [onShown]);
  const broken = intl.formatMessage({
    id: '3V0yAM',
    defaultMessage: 'Can’t show link. Something’s wrong with this file.',
  });
  return (
    <div className={styles.place}>
      <div className={styles.card}>
        <Link2 className={styles.sign} size={28} strokeWidth={1.5} aria-hidden />
        <h2 className={styles.title}>{name}</h2>
        <p className={target ? styles.target : styles.problem}>{target || broken}</p>
        <Button
          variant="primary"
          disabled={!/^https?:/i.test(target)}
          onClick={() => openLink(target)}
        >
          <UIIcon src={OpenGlyph} />
          {intl.formatMessage({ id: 'vo4vPP', defaultMessage: 'Open in new tab' })}
        </Button>
      </div>
    </div>
  );
}
