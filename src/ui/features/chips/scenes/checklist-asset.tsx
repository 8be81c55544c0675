/*
 * Shows the picture that belongs to a first step, on a coloured stage and hidden from assistive
 * technology. Two tables with the same keys give the colour and the component. The search and
 * document pictures are wrapped here to hand them translated texts, while two others come through
 * dynamic imports.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { latePart } from '#ui/page/late-part.tsx';
import { ConnectedApps } from './connected-apps.tsx';
import { StackCards } from './stack-cards.tsx';
import { Stage, type StageProps } from './stage.tsx';
import { StreamingDocument } from './streaming-document.tsx';
import { TypingSearch } from './typing-search.tsx';

export type ChecklistIllustration =
  'chat' | 'connect' | 'write' | 'organize' | 'download' | 'extension';

/**
 * The `Record` type makes a new illustration fail to compile until it has a colour.
 */
const colors: Readonly<Record<ChecklistIllustration, StageProps['color']>> = {
  chat: 'blue',
  connect: 'lime',
  write: 'yellow',
  organize: 'red',
  download: 'blue',
  extension: 'purple',
};

/**
 * Each entry is rendered without props, so a picture that needs some gets a wrapper. `latePart` is
 * called out here and not while rendering, which would make a new component type each time and
 * mount the picture again.
 */
const pictures = {
  chat: SearchScene,
  connect: ConnectedApps,
  write: DocumentScene,
  organize: StackCards,
  download: latePart(async () => (await import('./download-scene.tsx')).DownloadScene),
  extension: latePart(async () => (await import('./extension-scene.tsx')).ExtensionScene),
};

/** A small moving picture of what a first step is about. It only decorates. */
export function ChecklistAsset({ illustration }: { illustration: ChecklistIllustration }) {
  const Picture = pictures[illustration];
  return (
    <div aria-hidden="true">
      <Stage color={colors[illustration]}>
        <Picture />
      </Stage>
    </div>
  );
}

function SearchScene() {
  const { t } = useTranslation();
  return (
    <TypingSearch
      placeholder={t('onboarding_checklist_asset_search_placeholder')}
      prompts={[
        t('onboarding_checklist_asset_search_prompt_1'),
        t('onboarding_checklist_asset_search_prompt_2'),
        t('onboarding_checklist_asset_search_prompt_3'),
      ]}
    />
  );
}

function DocumentScene() {
  const { t } = useTranslation();
  return (
    <StreamingDocument
      title={t('onboarding_checklist_asset_doc_title')}
      heading={t('onboarding_checklist_asset_doc_heading')}
      body={t('onboarding_checklist_asset_doc_body')}
      isLooping
    />
  );
}
