/*
 * A button with two lives: first it starts the making of a stack from a teammate's documents, and
 * once the stack is ready it turns into a link-like button to it. The hook holds the state, and
 * this component only maps it to a look.
 */
import { useNavigate } from 'react-router';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Stack } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { useStackRoutes } from '#ui/features/stacks/entry.ts';
import type { BriefTeammate } from './teammates.ts';
import { useCreateStackFromTeammate } from './use-stack-from-teammate.ts';

/** Makes a stack of a teammate's documents, and then leads there. */
export function TeammateCreateStackButton({ teammate }: { teammate: BriefTeammate }) {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const routes = useStackRoutes();
  const { state, create } = useCreateStackFromTeammate(teammate);
  // Only this state carries a sharing id. The user isn't taken to the stack unasked; it takes a
  // second click.
  if (state.status === 'ready') {
    const { sharingId } = state;
    return (
      <Button
        variant="primary"
        size="small"
        onClick={() => void navigate(routes.stack({ shareId: sharingId }))}
      >
        {t('daily_briefing_open_stack')}
      </Button>
    );
  }
  // Every other state shows the create button, so it can be pressed again whenever no stack came
  // of it.
  const isCreating = state.status === 'creating';
  // Disabled while creating, against a second start, and when no citation has a URL. Missing
  // citations count as none, because the optional call then yields undefined.
  return (
    <Button
      variant="opacity"
      size="small"
      disabled={isCreating || !teammate.citations?.some(({ url }) => url)}
      withIconStart={
        isCreating ? (
          <Spinner size="small" aria-hidden="true" />
        ) : (
          <UIIcon src={Stack} size="small" />
        )
      }
      onClick={() => void create()}
    >
      {t(isCreating ? 'daily_briefing_creating_stack' : 'daily_briefing_create_stack')}
    </Button>
  );
}
