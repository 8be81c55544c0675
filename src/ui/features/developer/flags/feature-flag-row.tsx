/*
 * Draws one flag as a table row: its name with copy and pin buttons, a menu of its effective
 * value, the value that was served, and its source. Both values become texts through
 * describeFlagValue, and a choice from the menu goes back through parseFlagOption before it is
 * sent to the experimentation service as an override. The row holds no state of its own, so a new
 * choice shows only once the parent passes in a changed record. Pinning is likewise left to the
 * parent.
 */
import { t } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { isDevelopmentRun } from '#runtime/environment.ts';
import type { FeatureName } from '#runtime/flags/registry.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import type { FeatureFlagRecord } from '#services/experimentation/contract.ts';
import { Badge } from '#ui/design/badge/badge.tsx';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { Copy, Pin, Unpin } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { DropdownMenu } from '#ui/design/menu/dropdown-menu.tsx';
import { Table } from '#ui/design/table/table.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { copyText } from '#ui/page/copy-text.ts';
import { effectiveFlagValue } from '#ui/page/flags/flag-store.ts';
import * as styles from '../developer.css.ts';
import { describeFlagValue, parseFlagOption } from './flag-values.ts';

/**
 * The source of a record is looked up here directly, so each source needs an entry, or else its
 * cell stays empty.
 */
const sources = { experiment_kit: 'Experiment kit', quenmar: 'Quenmar' };

export interface FeatureFlagRowProps {
  flag: FeatureFlagRecord;
  /** The user id that the rules of flags are applied to. */
  experimentUserId: string;
  /**
   * Pinned flags get their own look only while they have no override, which takes precedence.
   */
  isPinned: boolean;
  /**
   * The row only reports the click. The owner of the list decides from its own state whether to
   * add or remove the pin.
   */
  onTogglePin: () => void;
  /** Draws a line below the row, which parts the flags that stand out from the others. */
  isLastHighlighted: boolean;
}

export function FeatureFlagRow({
  flag,
  experimentUserId,
  isPinned,
  onTogglePin,
  isLastHighlighted,
}: FeatureFlagRowProps) {
  const { featureName, value, source, customVariants = [] } = flag;
  // Compared with undefined rather than tested for truth, so that an override of false, 0 or an
  // empty text still counts.
  const isOverridden = flag.overrideValue !== undefined;
  // A flag without a value can be set from here only in a development run. Otherwise it gets no
  // options, which disables its menu.
  const effective = describeFlagValue(effectiveFlagValue(flag), isDevelopmentRun());
  // Only the long text of this is drawn, so it needs no options for a missing value.
  const served = describeFlagValue(value, false);
  // Custom variants join a menu only if the kind of value has options at all. An object has none,
  // so its button stays disabled even where variants exist.
  const options = effective.options.length > 0 ? [...effective.options, ...customVariants] : [];
  // The comparison with true turns the undefined of a missing user list into false.
  const isTargeted =
    source === 'experiment_kit' && flag.targetedUserIds?.includes(experimentUserId) === true;
  const choose = (option: string) => {
    // The served value sets the kind, not the override in force. With 3 served, the option '3'
    // becomes the number 3 and equals it, where the text '3' would not.
    const chosen = parseFlagOption(option, value);
    // The served value needs no override.
    const override = chosen === value ? undefined : chosen;
    // With true served, choosing TRUE sends undefined and choosing FALSE sends false.
    void getp('experimentation').setFeatureOverride(featureName as FeatureName, override);
  };
  // An override wins over a pin in both the state attribute and the class, so a flag that has both
  // is marked as overridden only.
  return (
    <Table.Row
      data-state={isOverridden ? 'overridden' : isPinned ? 'pinned' : undefined}
      className={joinClasses(
        isOverridden ? styles.overridden : isPinned && styles.pinned,
        isLastHighlighted && styles.separated,
      )}
    >
      <Table.Cell>
        <div className={styles.featureName}>
          <StylelessButton
            onClick={() =>
              openExternalUrl(
                `${buildSettings.experimentPagesOrigin}/features/${encodeURIComponent(featureName)}`,
              )
            }
          >
            <b>{featureName}</b>
          </StylelessButton>
          {isTargeted && (
            <Tooltip
              title={
                <>
                  <b>Targets {experimentUserId}</b>
                  <br />A user-targeting rule of the flag includes the current experiment user id.
                </>
              }
            >
              <Badge tone="attention">Targeted</Badge>
            </Tooltip>
          )}
          <IconButton
            variant="borderless"
            size="small"
            aria-label="Copy feature flag name"
            onClick={() => void copyText(featureName, t('copied_to_clipboard'))}
          >
            <UIIcon src={Copy} size="small" />
          </IconButton>
          <IconButton
            variant="borderless"
            size="small"
            aria-pressed={isPinned}
            aria-label={isPinned ? 'Unpin feature flag' : 'Pin feature flag'}
            onClick={onTogglePin}
          >
            <UIIcon src={isPinned ? Unpin : Pin} size="small" />
          </IconButton>
        </div>
      </Table.Cell>
      <Table.Cell>
        <DropdownMenu
          placement="bottom-start"
          minWidth={120}
          anchor={
            <Button
              variant={isOverridden ? 'primary' : 'opacity'}
              size="small"
              withDropdownIcon
              disabled={options.length === 0}
            >
              {effective.short}
            </Button>
          }
          config={{
            sections: [
              options.map((option) => ({
                key: option,
                title: option,
                selected: option === effective.short,
                onClick: () => choose(option),
              })),
            ],
          }}
        />
      </Table.Cell>
      <Table.Cell>
        <Text color="faint" size="small" className={styles.servedValue}>
          {served.long}
        </Text>
        {isOverridden && (
          <Tooltip title="Locally overridden">
            <span>*</span>
          </Tooltip>
        )}
      </Table.Cell>
      <Table.Cell className={styles.source}>{sources[source]}</Table.Cell>
    </Table.Row>
  );
}
