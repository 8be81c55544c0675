/*
 * Makes and changes the sections of a stack, with one path for both. An edit is handed to the
 * unsent edits first, then waits for its turn, is shown if the stack is in the local copy, and is
 * delivered last.
 */
import type { StackSection } from '#api/records/stack.ts';
import { type SectionEdit, withSectionEdit } from '#stack-model/sections.ts';
import type { StackEditing } from './stack-editing.ts';
import type { UnsentEdits } from './unsent-edits.ts';

/** Sections as the user makes and changes them. The cloud may get them later. */
export class SectionEdits {
  readonly #editing: StackEditing;
  readonly #unsent: UnsentEdits;

  constructor(editing: StackEditing, unsent: UnsentEdits) {
    this.#editing = editing;
    this.#unsent = unsent;
  }

  create(request: { stackId: string; section: SectionEdit }): Promise<StackSection> {
    return this.#edit(request.stackId, request.section, true);
  }

  update(request: { stackId: string; section: SectionEdit }): Promise<StackSection> {
    return this.#edit(request.stackId, request.section, false);
  }

  /** Gives the section as it will be when the cloud gets it later. */
  async #edit(
    shareId: string,
    requested: SectionEdit,
    isNewSection: boolean,
  ): Promise<StackSection> {
    // Replaced before the edit is kept and shown, so that both carry the same id.
    const section = { ...requested, id: this.#unsent.withGivenIds(requested.id) };
    // Not awaited here: keeping starts before the turn comes, and send waits for it.
    const keeping = this.#unsent.add({ shareId, useV2: true, section, isNewSection });
    const send = async () => (await this.#unsent.deliver(await keeping))?.section ?? section;
    return this.#editing.editShared(shareId, async (id) => {
      // Without a local copy there is nothing to show or to take back.
      if (!id) return send();
      const previous = await this.#editing.requireStack(id);
      const next = withSectionEdit(previous, section, isNewSection);
      return this.#editing.show(previous, next, send);
    });
  }
}
