export interface FolderPickerProps {
  initialPath?: string | undefined;
  /** The empty path is the root. */
  onSelectFolder: (path: string) => void;
  onCancel: () => void;
}

/** A dialog with the tree of the user's cloud folders, to choose the one in which an agent is to work. */
export function FolderPicker(_: FolderPickerProps) {
  return null;
}
