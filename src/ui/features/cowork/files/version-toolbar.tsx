/*
 * Lets the user pick two revisions to compare, one on each side, or move the comparison towards
 * older or newer ones. The toolbar holds no state: `places` has an index into `revisions` for each
 * side, and a choice goes back through `choose` or `shift`, which the owner gets from
 * `useDiffVersions`. Each picker reports just its own index, and the toolbar joins it with the
 * unchanged other side before it calls `choose`.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import type { FileRevision } from '#services/cowork-agent/contract.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { ChevronLeft, ChevronRight } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import { labelMoments } from '../page/label-moments.ts';
import * as styles from './files.css.ts';
import type { useDiffVersions } from './use-diff-versions.ts';

/**
 * Picked from what the hook returns, so a change to these members there shows up here as a type
 * error.
 */
type VersionToolbarProps = Pick<
  ReturnType<typeof useDiffVersions>,
  'revisions' | 'places' | 'choose' | 'canShift' | 'shift'
>;

/** Which two versions are compared. */
export function VersionToolbar({
  revisions,
  places,
  choose,
  canShift,
  shift,
}: VersionToolbarProps) {
  const { t } = useTranslation();
  // A higher index is an older revision, hence the left arrow shifts by 1 and the right one by -1.
  return (
    <div className={styles.versions}>
      <IconButton
        variant="borderless"
        size="small"
        aria-label={t('cowork_older_versions')}
        disabled={!canShift(1)}
        onClick={() => shift(1)}
      >
        <UIIcon src={ChevronLeft} />
      </IconButton>
      <VersionPicker
        label={t('cowork_left_version')}
        revisions={revisions}
        place={places.left}
        otherPlace={places.right}
        onSelect={(left) => choose({ ...places, left })}
      />
      <span className={styles.separator}>{t('cowork_version_separator')}</span>
      <VersionPicker
        label={t('cowork_right_version')}
        revisions={revisions}
        place={places.right}
        otherPlace={places.left}
        onSelect={(right) => choose({ ...places, right })}
      />
      <IconButton
        variant="borderless"
        size="small"
        aria-label={t('cowork_newer_versions')}
        disabled={!canShift(-1)}
        onClick={() => shift(-1)}
      >
        <UIIcon src={ChevronRight} />
      </IconButton>
    </div>
  );
}

interface VersionPickerProps {
  label: string;
  revisions: readonly FileRevision[];
  /**
   * Index into `revisions`, not a revision id. It may point at nothing, as with an empty list.
   */
  place: number;
  /** The version on the other side, which isn't offered here. */
  otherPlace: number;
  onSelect: (place: number) => void;
}

function VersionPicker({ label, revisions, place, otherPlace, onSelect }: VersionPickerProps) {
  const { t } = useTranslation();
  // Labelled all in one call, and read by index below, so the names have to stay in the order of
  // `revisions`.
  const names = labelMoments(revisions.map(({ serverModified }) => Date.parse(serverModified)));
  // Without a revision at `place` the button asks for a choice instead of showing a moment.
  const name = names[place] ?? t('cowork_select_version');
  return (
    <Menu.Wrapper<number> onSelection={onSelect}>
      {({ getTriggerProps, getContentProps }) => (
        <>
          <Button
            variant="borderless"
            size="small"
            withDropdownIcon
            disabled={revisions.length === 0}
            {...getTriggerProps()}
            aria-label={`${label}, ${name}`}
          >
            {name}
          </Button>
          <Menu.Content {...getContentProps()} placement="bottom-start" minWidth={240}>
            <Menu.Segment>
              {revisions.map((revision, index) => (
                <Menu.SelectItem
                  key={revision.rev}
                  value={index}
                  selected={index === place}
                  disabled={index === otherPlace && index !== place}
                  withSubtitle={revision.modifierDisplayName}
                >
                  {names[index]}
                </Menu.SelectItem>
              ))}
            </Menu.Segment>
          </Menu.Content>
        </>
      )}
    </Menu.Wrapper>
  );
}
