import { TableNode } from '@lexical/table';
import { $getDocument, type EditorConfig, type LexicalEditor, setDOMUnmanaged } from 'lexical';
import * as styles from './framed-table.css.ts';

/**
 * The tables of the editor. Beside the table there is a place for controls, which isn't a part of the
 * document: what a page draws there is left alone.
 */
export class FramedTableNode extends TableNode {
  override $config() {
    return this.config('framed-table', { extends: TableNode });
  }

  override createDOM(config: EditorConfig, editor?: LexicalEditor): HTMLElement {
    const document = $getDocument();
    const controls = document.createElement('div');
    controls.className = styles.controls;
    controls.contentEditable = 'false';
    setDOMUnmanaged(controls);
    const frame = document.createElement('div');
    frame.className = styles.frame;
    frame.append(super.createDOM(config, editor), controls);
    return frame;
  }

  override updateDOM(before: this, frame: HTMLElement, config: EditorConfig): boolean {
    const content = frame.firstElementChild;
    return !(content instanceof HTMLElement) || super.updateDOM(before, content, config);
  }
}

export interface TableElements {
  frame: HTMLElement;
  table: HTMLTableElement;
  controls: HTMLElement;
}

/** @param frame the element that the editor has for the table. */
export function findTableElements(frame: HTMLElement | null): TableElements | undefined {
  const table = frame?.querySelector('table');
  const controls = frame?.lastElementChild;
  return frame && table && controls instanceof HTMLElement ? { frame, table, controls } : undefined;
}
