import { Activity } from 'lucide-react';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { ConnectorIcon, usePreviewThumbnail } from '#ui/features/results/entry.ts';
import { BriefCardFooter } from './brief-card-footer.tsx';
import { reasoningAction } from './card-reasoning.tsx';
import { BriefCardShell } from './card-shell.tsx';
import type { CardViewProps } from './card-view.ts';
import * as styles from './views.css.ts';

const ActivityGlyph = createGlyph(Activity);

/** What has happened in one of the user's apps, with a picture where there is one. */
export function AppActivityCard({ card }: CardViewProps) {
  const { title, summary, media, source, footer, reasoning } = card;
  return (
    <BriefCardShell
      icon={
        source?.iconKey ? (
          <ConnectorIcon connectorName={source.iconKey} size={16} />
        ) : (
          <UIIcon src={ActivityGlyph} size="small" />
        )
      }
      label={source?.label}
      title={title}
      cardActions={reasoningAction(reasoning)}
    >
      {media && <Picture src={media.urls[0]} />}
      {summary && <p className={styles.summary}>{summary}</p>}
      {footer && <BriefCardFooter footer={footer} />}
    </BriefCardShell>
  );
}

/** Only pictures of the cloud are there, and only for the user. */
function Picture({ src }: { src: string }) {
  const { base64Image } = usePreviewThumbnail(src, 512);
  return base64Image && <img src={base64Image} alt="" className={styles.picture} />;
}
