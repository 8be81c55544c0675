/*
 * Shows the server's prompts one below the other, or a loading line, an error with a retry button,
 * or a note that there are none. These cases are checked in that order and the first that applies
 * is shown. Nothing is fetched or kept here: the parent supplies the data, and refreshing and
 * copying go back to it through callbacks. Each prompt's section lists its text parts, marks
 * whether it is overridden and offers its history.
 */
import { Button } from '#ui/design/button/button.tsx';
import { CopyableText } from './copyable-text.tsx';
import * as styles from './lab.css.ts';
import { PromptHistoryToggle } from './prompt-history.tsx';
import type { ServerPrompt } from './server-prompts.ts';

export interface ServerPromptsPaneProps {
  data: { prompts: readonly ServerPrompt[]; overridesFingerprint: string | undefined } | undefined;
  isLoading: boolean;
  /**
   * Only disables the Refresh button, so the list stays in view while it is fetched again. By
   * contrast, isLoading replaces the whole pane.
   */
  isFetching: boolean;
  error: Error | null;
  onRefresh: () => void;
  onCopy: (text: string) => void;
}

/** All prompts of the cloud, with what has been put in their place. */
export function ServerPromptsPane({
  data,
  isLoading,
  isFetching,
  error,
  onRefresh,
  onCopy,
}: ServerPromptsPaneProps) {
  if (isLoading) {
    return <p>Loading server prompts from control_center/get_daily_briefing_prompts...</p>;
  }
  // Tested before the data, so after a failed refresh the error stands in place of prompts that
  // were loaded earlier.
  if (error) {
    return (
      <div role="alert">
        <p className={styles.error}>{`Failed to load server prompts: ${error.message}`}</p>
        <Button variant="opacity" size="small" onClick={onRefresh}>
          Retry
        </Button>
      </div>
    );
  }
  const prompts = data?.prompts ?? [];
  // Built once because both the empty pane and the list need it: an empty answer can be asked for
  // again as well.
  const refresh = (
    <Button variant="opacity" size="small" disabled={isFetching} onClick={onRefresh}>
      Refresh
    </Button>
  );
  if (prompts.length === 0) {
    return (
      <>
        <p>No prompts returned by the server.</p>
        {refresh}
      </>
    );
  }
  // The copy holds the whole prompt objects as indented JSON, not just the texts shown. A prompt
  // without an id falls back to its position as the React key.
  return (
    <>
      <div className={styles.row}>
        {refresh}
        <Button
          variant="opacity"
          size="small"
          onClick={() => onCopy(JSON.stringify(prompts, null, 2))}
        >
          Copy all
        </Button>
        <span
          className={styles.detail}
        >{`Fingerprint ${data?.overridesFingerprint || 'n/a'}`}</span>
      </div>
      {prompts.map((prompt, place) => (
        <ServerPromptCard key={prompt.prompt_id ?? place} prompt={prompt} onCopy={onCopy} />
      ))}
    </>
  );
}

interface ServerPromptCardProps {
  prompt: ServerPrompt;
  onCopy: (text: string) => void;
}

function ServerPromptCard({ prompt, onCopy }: ServerPromptCardProps) {
  const { prompt_id: id, is_overridden: isOverridden, editable_default: original } = prompt;
  const headerId = `server-prompt-${id ?? 'unknown'}`;
  // The default is worth showing only where it differs from the text in use. With "A" as default
  // and "B" as override, "A" is passed on; if the override is also "A", or there is none, the
  // field gets undefined.
  const hasOriginal = isOverridden && original !== prompt.current_editable;
  return (
    <section aria-labelledby={headerId} className={styles.prompt}>
      <h3 id={headerId} className={styles.name}>
        {`${id ?? '(no prompt_id)'} ${isOverridden ? '[overridden]' : '[default]'}`}
      </h3>
      <CopyableText label="Role" text={prompt.role_description} onCopy={onCopy} />
      <CopyableText label="Fixed prefix" text={prompt.fixed_prefix} onCopy={onCopy} />
      <CopyableText
        label={isOverridden ? 'Editable (override)' : 'Editable'}
        text={prompt.current_editable}
        onCopy={onCopy}
      />
      <CopyableText
        label="Editable default (pre-override)"
        text={hasOriginal ? original : undefined}
        onCopy={onCopy}
      />
      <CopyableText label="Fixed suffix" text={prompt.fixed_suffix} onCopy={onCopy} />
      <PromptHistoryToggle promptId={id} />
    </section>
  );
}
