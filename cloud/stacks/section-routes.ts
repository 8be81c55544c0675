/*
 * Creates, changes and removes the sections of a stack, and lets a section follow a folder.
 * Sections live inside the stack's data, so each handler builds a new list, has withSections sort
 * it into a copy of the record, and gives that to desk.change. Items are stored apart and are
 * moved, deleted or filled in the work callback of the same change. Order rests on fractional
 * keys, which make room for a new entry without renumbering the others.
 */
import { randomUUID } from 'node:crypto';
import { generateKeyBetween, generateNKeysBetween } from 'fractional-indexing';
import type { StackSection } from '#api/records/stack.ts';
import { CloudError, checkArgument } from '../cloud-error.ts';
import type { RouteHandlers } from '../cloud-part.ts';
import { placeOfSharedLink } from '../files/shared-links.ts';
import { fillFolderSection, listFolderItems } from './folder-sections.ts';
import { StackDesk } from './stack-desk.ts';
import { defaultSectionId, type StackRecord, sectionsOf } from './stack-record.ts';

/** The headings below which a stack's links stand. */
export const sectionRoutes: RouteHandlers = {
  stacksV2CreateSection({ stack_id, title = '', description, layout, sort_key }, context) {
    const desk = new StackDesk(context);
    const stack = desk.open(stack_id, 'write');
    const sections = sectionsOf(stack);
    const section: StackSection = {
      id: randomUUID(),
      title,
      description,
      layout,
      sort_key: sort_key || keyAfterLast(sections),
    };
    desk.change(withSections(stack, [...sections, section]));
    return { section };
  },

  stacksV2UpdateSection({ stack_id, section_id, updates }, context) {
    checkArgument(Array.isArray(updates), 'updates must be a list');
    const desk = new StackDesk(context);
    const stack = desk.open(stack_id, 'write');
    // Updates are applied in turn, so the later one wins if two set the same field. A wrong field
    // or an unknown section throws here, before anything is written.
    const changed = updates.reduce(applySectionUpdate, findSection(stack, section_id));
    const sections = sectionsOf(stack).map((section) =>
      section.id === section_id ? changed : section,
    );
    desk.change(withSections(stack, sections));
    return { section: changed };
  },

  stacksV2DeleteSection({ stack_id, section_id, delete_items }, context) {
    const desk = new StackDesk(context);
    const stack = desk.open(stack_id, 'write');
    // Called just for its error if there is no such section.
    findSection(stack, section_id);
    // The items of a deleted section may move to the default one, so that one has to remain.
    if (section_id === defaultSectionId) throw new CloudError('default_section_stays');
    // Read before the change, while the items still stand in their old section. The counts in the
    // answer come from this list too.
    const items = desk.items(stack).list();
    const inside = items.filter(({ parent_section_id }) => parent_section_id === section_id);
    const sections = sectionsOf(stack).filter(({ id }) => id !== section_id);
    desk.change(withSections(stack, sections), {
      work(changed) {
        const all = desk.items(changed);
        if (delete_items) {
          for (const { api_file_id = '' } of inside) all.delete(api_file_id);
          return;
        }
        const prefix = sections.find(({ id }) => id === defaultSectionId)?.sort_key ?? '';
        // Items that name no section count as being in the default one, so their keys have to be
        // passed as well.
        const keys = keysAfter(
          items.filter((item) => (item.parent_section_id || defaultSectionId) === defaultSectionId),
          inside.length,
        );
        // The moved items keep their order and go behind those already there. If the default
        // section has the key "a0" and its last item "a0-a2", then "a1-a0" and "a1-a1" become
        // "a0-a3" and "a0-a4".
        for (const [index, { api_file_id = '', sort_key = '' }] of inside.entries()) {
          // Items keep the form of their keys: with the section's in front, or bare.
          const key = `${sort_key.includes('-') ? `${prefix}-` : ''}${keys[index]}`;
          all.change(api_file_id, [
            {
              item_field: {
                '.tag': 'parent_section_id_update',
                parent_section_id_update: defaultSectionId,
              },
            },
            { item_field: { '.tag': 'sort_key_update', sort_key_update: key } },
          ]);
        }
      },
    });
    return delete_items
      ? { items_deleted: inside.length, items_moved: 0 }
      : { items_deleted: 0, items_moved: inside.length };
  },

  stacksAddFolderSection({ stack_id, folder_url }, context) {
    const place = placeOfSharedLink(String(folder_url));
    if (place?.kind !== 'folder') throw new CloudError('not_a_folder');
    // A folder that doesn't exist ends the request here, before the stack is opened.
    const items = listFolderItems(context, place.path);
    const desk = new StackDesk(context);
    const stack = desk.open(stack_id, 'write');
    const sections = sectionsOf(stack);
    // The title is the last part of the path: "/Sales/Offers" gives "Offers". The link is kept as
    // the caller sent it, and later changes of files find the folder through it.
    const section: StackSection = {
      id: randomUUID(),
      title: place.path.slice(place.path.lastIndexOf('/') + 1),
      sort_key: keyAfterLast(sections),
      section_folder_sync_data: { folder_sync_enabled: true, sync_folder_url: folder_url },
    };
    // The section has a new id and so no items yet: filling it adds the whole folder.
    desk.change(withSections(stack, [...sections, section]), {
      work: (changed) => fillFolderSection(desk.items(changed), section, items, desk.userAsPerson),
    });
    return { section, expected_item_count: items.length };
  },

  stacksStopStackSectionFolderSync({ stack_id, section_id }, context) {
    const desk = new StackDesk(context);
    const stack = desk.open(stack_id, 'write');
    findSection(stack, section_id);
    // The link to the folder is dropped along with the flag. The items stay, as ordinary ones that
    // no change of files touches.
    const sections = sectionsOf(stack).map((section) =>
      section.id === section_id
        ? { ...section, section_folder_sync_data: { folder_sync_enabled: false } }
        : section,
    );
    desk.change(withSections(stack, sections));
    return {};
  },
};

/**
 * Gives back a copy and leaves the opened record as it was. Keys are compared by character code,
 * the order that fractional keys are made for, where "Z" comes before "a"; a comparison by
 * language would mix them up. A section without a key counts as equal to its neighbours.
 */
function withSections(stack: StackRecord, sections: StackSection[]): StackRecord {
  const sorted = sections.toSorted((one, other) => {
    const [key = '', otherKey = ''] = [one.sort_key, other.sort_key];
    return key && otherKey ? (key < otherKey ? -1 : Number(key > otherKey)) : 0;
  });
  return { ...stack, data: { ...stack.data, section_data: { sections: sorted } } };
}

function findSection(stack: StackRecord, id: string): StackSection {
  const section = sectionsOf(stack).find((candidate) => candidate.id === id);
  if (!section) throw new CloudError('section_not_found');
  return section;
}

function applySectionUpdate(
  section: StackSection,
  { field }: { field: { '.tag': string } & Record<string, unknown> },
): StackSection {
  const tag = field?.['.tag'];
  // Only these four fields can be set, so a caller can't replace the id or the folder data this
  // way. "title_update" yields "title", and the new value stands under the full tag.
  const name = /^(title|description|layout|sort_key)_update$/.exec(tag)?.[1];
  checkArgument(name && field[tag] !== undefined, `A section has no field for "${tag}"`);
  return { ...section, [name]: field[tag] };
}

function keyAfterLast(sections: readonly StackSection[]): string {
  // Missing keys become empty texts and sort to the front. If there is no real key, null makes the
  // first one "a0".
  const keys = sections.map(({ sort_key = '' }) => sort_key).sort();
  return generateKeyBetween(keys.at(-1) || null, null);
}

/** An item's own keys, without those of their section. */
function keysAfter(items: readonly { sort_key?: string }[], count: number): string[] {
  // A bare key has no dash, and since lastIndexOf then gives -1, the slice keeps it whole.
  const own = items.map(({ sort_key = '' }) => sort_key.slice(sort_key.lastIndexOf('-') + 1));
  try {
    // generateNKeysBetween throws on a malformed key. The fallback counts from the start and takes
    // no account of the keys already there.
    return generateNKeysBetween(own.sort().at(-1) || null, null, count);
  } catch {
    // Somebody stored a key that isn't one.
    return generateNKeysBetween(null, null, count);
  }
}
