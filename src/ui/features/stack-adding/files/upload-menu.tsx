/*
 * Shows a button with a menu of two entries and turns the picked one into the file picker of the
 * browser. A choice first calls onOpen, then opens a file input that is made for this one use, and
 * what it gives goes to onChoose in the form that dropped files have. While isBusy is set, a
 * choice ends before either callback runs.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Document, Folder, Upload } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import { type DroppedFiles, filesOfChosenFolder, looseFiles } from './dropped-files.ts';

export interface UploadMenuProps {
  isBusy: boolean;
  onChoose: (files: DroppedFiles) => void;
  /** Called when the user has said whether they want to choose files or a folder. */
  onOpen: () => void;
}

/** Lets the user choose files or a folder of this machine. */
export function UploadMenu({ isBusy, onChoose, onOpen }: UploadMenuProps) {
  const { t } = useTranslation();
  async function choose(kind: 'files' | 'folder') {
    if (isBusy) return;
    onOpen();
    // A picker that is closed without a choice leaves this await pending: onOpen has run by then,
    // onChoose doesn't.
    const files = await chooseFiles(kind);
    if (files.length > 0)
      onChoose(kind === 'folder' ? filesOfChosenFolder(files) : looseFiles(files));
  }
  return (
    <Menu.Wrapper<'files' | 'folder'> onSelection={(kind) => void choose(kind)}>
      {({ getTriggerProps, getContentProps }) => (
        <>
          <Button
            variant="borderless"
            iconSize={16}
            isLoading={isBusy}
            withIconStart={<UIIcon src={Upload} />}
            {...getTriggerProps()}
          >
            {t('upload_to_stack')}
          </Button>
          <Menu.Content {...getContentProps()} placement="top-end" minWidth={180}>
            <Menu.Segment>
              <Menu.ActionItem
                value="files"
                withLeftAccessory={<UIIcon src={Document} size="small" />}
              >
                {t('upload_files_menu_item')}
              </Menu.ActionItem>
              <Menu.ActionItem
                value="folder"
                withLeftAccessory={<UIIcon src={Folder} size="small" />}
              >
                {t('upload_folder_menu_item')}
              </Menu.ActionItem>
            </Menu.Segment>
          </Menu.Content>
        </>
      )}
    </Menu.Wrapper>
  );
}

/** Never resolves when the user chooses nothing. */
function chooseFiles(kind: 'files' | 'folder'): Promise<File[]> {
  const { promise, resolve } = Promise.withResolvers<File[]>();
  const input = document.createElement('input');
  input.type = 'file';
  input.multiple = true;
  // With this set, the user picks a folder and the input lists the files below it, at any depth.
  input.webkitdirectory = kind === 'folder';
  input.addEventListener('change', () => resolve([...(input.files ?? [])]), { once: true });
  // Browsers open the picker only shortly after a user's action, so nothing is awaited between the
  // menu selection and this click. The input needs no place in the document.
  input.click();
  return promise;
}
