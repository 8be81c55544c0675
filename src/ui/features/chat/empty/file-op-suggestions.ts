/*
 * Holds the file operations that a chat about a folder can begin with, and puts together the look
 * and the texts of each. `looks` is the one source: the type, the list and the check of names all
 * derive from it.
 */
import { FolderPlus, FolderTree, PencilLine, Trash2 } from 'lucide-react';
import { i18n } from '#i18n/i18n.ts';
import { createGlyph, type Glyph } from '#ui/design/icons/glyph.tsx';

export interface FileOpSuggestion {
  label: string;
  icon: Glyph;
  iconBackgroundColor: string;
  /** What the assistant is asked. */
  prompt: string;
}

/**
 * A new key also needs a label and a prompt among the translations, since their keys are built
 * from it.
 */
const looks = {
  create_folder: { icon: createGlyph(FolderPlus), iconBackgroundColor: '#E3EBF2' },
  organize_files: { icon: createGlyph(FolderTree), iconBackgroundColor: '#EDE6F9' },
  rename_files: { icon: createGlyph(PencilLine), iconBackgroundColor: '#E2ECE8' },
  delete_files: { icon: createGlyph(Trash2), iconBackgroundColor: '#FFE5CC' },
};

type FileOp = keyof typeof looks;

/**
 * Keeps the order in which `looks` is written, which is the order on screen.
 */
export const suggestedFileOps = Object.keys(looks) as FileOp[];

/** What a chat about a folder can begin with. */
export function getFileOpSuggestion(operation: string): FileOpSuggestion {
  if (!isFileOp(operation)) throw new Error(`Unknown file ops suggestion op type: ${operation}`);
  return {
    ...looks[operation],
    label: i18n.t(`assist_kqz_ops_suggestion_${operation}_label`),
    prompt: i18n.t(`assist_kqz_ops_suggestion_${operation}_prompt`),
  };
}

/**
 * Looks at own keys only, so that an inherited name such as 'toString' is refused.
 */
function isFileOp(name: string): name is FileOp {
  return Object.hasOwn(looks, name);
}
