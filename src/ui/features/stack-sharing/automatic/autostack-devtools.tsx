/*
 * Lets developers look at and alter the state behind automatic stacks. The settings of a type come
 * from the query over the user's metadata, and a change is written back there, so it reaches the
 * user's other devices too. The card info switch and the suggestion limit live in atoms shared
 * with the start page's feed. The list by lifecycle just reads the stacks that are already loaded.
 */
import { useAtom, useAtomValue } from 'jotai';
import { useState } from 'react';
import type { Stack, StackLifecycle } from '#api/records/stack.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { getStackName } from '#stack-model/stack-summaries.ts';
import { Button } from '#ui/design/button/button.tsx';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Select } from '#ui/design/select/select.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import { CheckboxRow } from '#ui/features/settings/entry.ts';
import { stacksAtom } from '#ui/features/stacks/entry.ts';
import { stackWebAddress } from '../link/use-copy-stack-link.ts';
import * as styles from './autostack-devtools.css.ts';
import { setRefreshLock, useAllAutostackSettings } from './autostack-settings.ts';
import { type AutostackType, autostacks, autostackTypes } from './autostack-types.ts';
import { mostSuggestedAtom, showsCardInfoAtom, usualSuggestions } from './feed-overrides.ts';

/**
 * The element type makes a misspelled tag fail to compile. The tag unset also stands for stacks
 * that carry no lifecycle at all.
 */
const lifecycles: readonly StackLifecycle['.tag'][] = [
  ...(['unset', 'building', 'candidate', 'scoring'] as const),
  ...(['suggested', 'promoted', 'archived', 'deleted'] as const),
];

/** Milliseconds. */
const twoDays = 2 * 24 * 60 * 60_000;

/** For those who work on the product: the stacks that the cloud makes by itself. */
export function AutostackDevtools() {
  // A plain atom without storage, so the choice is gone after a reload.
  const [showsCardInfo, setShowsCardInfo] = useAtom(showsCardInfoAtom);
  return (
    <>
      <SettingsOfType />
      <CheckboxRow
        label="Show card info (lifecycle, last update)"
        checked={showsCardInfo}
        onChange={setShowsCardInfo}
      />
      <SuggestionLimit />
      <StacksByLifecycle />
    </>
  );
}

function SettingsOfType() {
  const [type, setType] = useState<AutostackType>('NEW_TO_YOU_DOCUMENTS');
  const { data } = useAllAutostackSettings();
  // Until the query has answered, data is an empty object. The time then falls back to 0, which is
  // shown as never, and minutesAgo goes unused.
  const { sharingId, lastRefresh = 0 } = data[type] ?? {};
  const minutesAgo = Math.round((Date.now() - lastRefresh) / 60_000);

  async function makeDue() {
    try {
      // Keeps the sharing ID, raises the version by one and puts the result into the query cache,
      // so the text below changes without another read. The higher version also makes a claim that
      // is still waiting on another device lose.
      await setRefreshLock(type, Date.now() - twoDays);
    } catch (error) {
      // Reading the old settings can time out and storing the new ones can fail. The click handler
      // doesn't await this function, so the error has to end here.
      reportLogOnlyError(ensureErrorObject(error), 'Failed to change automatic stacks');
      showSnackbar({ title: 'The settings could not be stored' });
    }
  }
  return (
    <>
      <Select
        id="autostack-type"
        aria-label="Type"
        value={type}
        onChange={(name) => setType(name as AutostackType)}
        isNative
      >
        {autostackTypes.map((name) => (
          <Select.Option key={name} value={name}>
            {name}
          </Select.Option>
        ))}
      </Select>
      <Text size="small">Sharing ID: {sharingId ?? 'none'}</Text>
      <Text size="small">
        Last Refresh:{' '}
        {lastRefresh ? `${new Date(lastRefresh).toLocaleString()} (${minutesAgo}m ago)` : 'never'}
      </Text>
      <Text size="small">Metadata Key: {autostacks[type].metadataKey}</Text>
      <div className={styles.line}>
        <Button variant="opacity" size="small" onClick={() => void makeDue()}>
          Force lastRefresh to 2 days ago
        </Button>
        {/* The cloud renews them; this device has no job for it. */}
        <Button variant="opacity" size="small" disabled>
          Force run now
        </Button>
      </div>
    </>
  );
}

function SuggestionLimit() {
  // Undefined means the usual number, while 0 is a limit of its own, because the feed falls back
  // with ?? and not with ||. An emptied field is therefore mapped to undefined; parsing it would
  // give NaN, which ?? lets through.
  const [most, setMost] = useAtom(mostSuggestedAtom);
  return (
    <TextInput.Container>
      <TextInput.Input
        type="number"
        min={0}
        aria-label="Max suggested stacks"
        placeholder={`Default (${usualSuggestions})`}
        value={most ?? ''}
        onChange={({ currentTarget: { value } }) =>
          setMost(value === '' ? undefined : Number.parseInt(value, 10))
        }
      />
    </TextInput.Container>
  );
}

function StacksByLifecycle() {
  const [lifecycle, setLifecycle] = useState<string>('unset');
  // The filter makes a new array, so the sort that follows doesn't reorder the list held by the
  // atom. Newest come first, and stacks without a creation time count as 0 and go to the end.
  const stacks = (useAtomValue(stacksAtom) ?? [])
    .filter(({ stack_data }) => (stack_data?.lifecycle?.['.tag'] ?? 'unset') === lifecycle)
    .sort((a, b) => (b.created_time_utc_ms ?? 0) - (a.created_time_utc_ms ?? 0));
  return (
    <>
      <Select
        id="autostack-lifecycle"
        aria-label="Lifecycle"
        value={lifecycle}
        onChange={setLifecycle}
        isNative
      >
        {lifecycles.map((tag) => (
          <Select.Option key={tag} value={tag}>
            {tag}
          </Select.Option>
        ))}
      </Select>
      <Text size="small" color="subtle">
        {stacks.length} stack{stacks.length === 1 ? '' : 's'} found
      </Text>
      {stacks.map((stack) => (
        <StylelessButton
          key={stack.namespace_id}
          className={styles.line}
          onClick={() => openExternalUrl(stackWebAddress(stack) ?? '')}
        >
          {getStackName(stack) || '(unnamed)'} {createdAt(stack)}
        </StylelessButton>
      ))}
    </>
  );
}

/**
 * A missing time and 0 both give an empty text, not a date in 1970.
 */
function createdAt({ created_time_utc_ms: createdMs }: Stack): string {
  return createdMs ? new Date(createdMs).toLocaleString() : '';
}
