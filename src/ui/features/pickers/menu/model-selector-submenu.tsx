/*
 * Offers the models as a submenu in two layouts that share the picker hook: one sets third-party
 * models apart and shows makers and a check mark, the other shows descriptions and moves later
 * models one level deeper. Both begin with a row for the default. A click hands the id to the
 * hook, which updates the cache at once, and then asks the owner to close the menu, so the new
 * mark can be seen before the menu goes.
 */
import { Cpu } from 'lucide-react';
import type { AvailableModel } from '#chat-model/conversation.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Avatar } from '#ui/design/avatar/avatar.tsx';
import { Check } from '#ui/design/icons/component-glyphs.ts';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { HavlundLogo } from '#ui/icons/connector-logos/drawn-logos.tsx';
import { type PickerReports, useModelPicker } from '../choices/use-model-picker.ts';
import { GroupLabel, useSubmenuPlacement } from './menu-parts.tsx';
import * as styles from './pickers.css.ts';

const ModelGlyph = createGlyph(Cpu);

export interface ModelSubmenuProps extends PickerReports {
  /** Closes the whole menu when the user has seen what they have chosen. */
  closeWithDelay: () => void;
}

/** Every model, those of others apart. */
export function ModelSelectorSubmenu({ closeWithDelay, ...reports }: ModelSubmenuProps) {
  const { t } = useTranslation();
  const { models, selectedModel, selectedModelInfo, handleSelectModel } = useModelPicker(reports);
  const { placement, tooltipPlacement } = useSubmenuPlacement();
  // The same comparison decides the selected state and the check mark. With nothing stored the
  // default row is marked; a stored id that isn't in the list marks none, and the trigger falls
  // back to its general label. The tooltip is switched off for a model without a description.
  const row = ({ id, displayName, description, modelBrand }: AvailableModel) => (
    <Tooltip key={id} title={description} placement={tooltipPlacement} isDisabled={!description}>
      <Menu.SelectItem
        value={id}
        selected={id === selectedModel}
        withRightAccessory={
          <span className={styles.modelSide}>
            <BrandLogo brand={modelBrand} />
            <span className={styles.modelCheck}>
              {id === selectedModel && <UIIcon src={Check} size="small" />}
            </span>
          </span>
        }
        onClick={() => {
          handleSelectModel(id);
          closeWithDelay();
        }}
      >
        {displayName}
      </Menu.SelectItem>
    </Tooltip>
  );
  // This filter and its negation below split the list, so each model is in exactly one group and
  // keeps its order there. Without third-party models the second group goes, label included.
  const thirdParty = models.filter(({ isThirdParty }) => isThirdParty);
  return (
    <Menu.Submenu
      closeOnSelection={false}
      placement={placement}
      contentClassName="modelSelectorSubmenuContent"
      withLeftAccessory={<UIIcon src={ModelGlyph} size="small" className={styles.quiet} />}
      withTriggerContent={selectedModelInfo?.displayName ?? t('model_picker_button_label')}
    >
      <Menu.Segment
        withLabel={
          <GroupLabel about={t('model_picker_disclaimer_tooltip_title')}>
            {t('model_picker_label')}
          </GroupLabel>
        }
      >
        {row({
          id: '',
          displayName: t('chat_control_default_model_label'),
          description: t('chat_control_default_model_description'),
          isThirdParty: false,
          modelBrand: '',
        })}
        {models.filter(({ isThirdParty }) => !isThirdParty).map(row)}
      </Menu.Segment>
      {thirdParty.length > 0 && (
        <Menu.Segment
          withLabel={
            <GroupLabel about={t('model_picker_external_models_tooltip')}>
              {t('model_picker_third_party_models_label')}
            </GroupLabel>
          }
        >
          {thirdParty.map(row)}
        </Menu.Segment>
      )}
    </Menu.Submenu>
  );
}

/** The cloud names the makers of models as it likes: those without a logo here get their initial. */
function BrandLogo({ brand }: { brand: string }) {
  // The default row has no brand, so it gets no logo.
  if (!brand) return null;
  // The comparison ignores case, so the name in capitals gets the logo too.
  if (brand.toLowerCase() === 'havlund') return <HavlundLogo size={16} />;
  // A brand such as 'north' becomes 'N'. The letter is hidden from screen readers, which would
  // otherwise read it out beside the model's name.
  return (
    <Avatar size="xsmall" hasNoOutline aria-hidden="true">
      {brand.charAt(0).toUpperCase()}
    </Avatar>
  );
}

/** The first models with what they are good at, and the rest behind them. */
export function ClassicModelSelectorSubmenu({ closeWithDelay, ...reports }: ModelSubmenuProps) {
  const { t } = useTranslation();
  const picker = useModelPicker(reports);
  // The chosen model moves to the front of the pinned ones. With models A to F and E chosen, the
  // first four are A to D, so pinned is E, A, B, C, D and overflow is F; with B chosen, pinned is
  // B, A, C, D and overflow is E, F.
  const { pinnedModels, overflowModels, selectedModel, selectedModelInfo } = picker;
  const { placement } = useSubmenuPlacement();
  // Takes just the three fields it shows, so the default row needs no maker or origin here.
  const row = ({
    id,
    displayName,
    description,
  }: Pick<AvailableModel, 'id' | 'displayName' | 'description'>) => (
    <Menu.SelectItem
      key={id}
      value={id}
      selected={id === selectedModel}
      withSubtitle={description}
      onClick={() => {
        picker.handleSelectModel(id);
        closeWithDelay();
      }}
    >
      {displayName}
    </Menu.SelectItem>
  );
  return (
    <Menu.Submenu
      closeOnSelection={false}
      placement={placement}
      contentClassName="modelSelectorSubmenuContent"
      withLeftAccessory={<UIIcon src={ModelGlyph} size="small" className={styles.quiet} />}
      withTriggerContent={selectedModelInfo?.displayName ?? t('model_picker_button_label')}
    >
      <Menu.Segment withLabel={t('model_picker_label')}>
        {row({
          id: '',
          displayName: t('chat_control_default_model_label'),
          description: t('chat_control_default_model_description'),
        })}
        {pinnedModels.map(row)}
      </Menu.Segment>
      {overflowModels.length > 0 && (
        <Menu.Segment>
          <Menu.Submenu
            closeOnSelection={false}
            placement={placement}
            contentClassName="overflowModelSubmenuContent"
            withTriggerContent={t('model_picker_more_models_label')}
          >
            <Menu.Segment>{overflowModels.map(row)}</Menu.Segment>
          </Menu.Submenu>
        </Menu.Segment>
      )}
    </Menu.Submenu>
  );
}
