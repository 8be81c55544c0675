/*
 * Uploads files through a client, then searches for their words to see what is found, and by whom.
 * The first test is about formats and encodings, the second about who may find a file, which
 * changes as a stack is filled, shared and deleted. Each test has a cloud of its own and closes it
 * even when an expectation fails.
 */
import { expect, it } from 'vitest';
import { connectAs } from '../sign-in.ts';
import { startCloud } from '../start-cloud.ts';

it('finds what somebody has put there by its words, whichever program wrote it', async () => {
  const cloud = await startCloud();
  try {
    const client = await connectAs(cloud);
    const upload = (path: string, contents: string) =>
      client.callRoute('filesUpload', {
        path,
        contents: Buffer.from(contents, 'latin1'),
        mode: { '.tag': 'overwrite' },
      });
    await upload('/Boats/Letter.rtf', '{\\rtf1 Fourteen sailboats are for hire.}');
    // As latin1, the é is the single byte 0xE9, which isn't valid UTF-8 in front of a semicolon:
    // the words are found only if the decoding copes with that.
    await upload('/Boats/Prices.csv', 'Café;14');
    const find = async (query_text: string) => {
      const { result } = await client.callRoute('nzqSearch', { query_text, filters: [] });
      return result.results?.map(({ query_result }) => query_result?.title);
    };
    // The words of an .rtf are read asynchronously and may come later than the answer to the
    // upload, so the search is repeated until they are there.
    await expect.poll(() => find('"sailboats"')).toEqual(['Letter.rtf']);
    expect(await find('"café"')).toContain('Prices.csv');
  } finally {
    await cloud.close();
  }
});

it('lets nobody find what a colleague has put beside the team’s folders, until it is in a stack of theirs', async () => {
  const cloud = await startCloud();
  try {
    const email = 'oliver.ashworth@brightwater.example';
    const [maya, oliver] = [await connectAs(cloud), await connectAs(cloud, email)];
    const upload = async (path: string) => {
      const contents = Buffer.from('A quokka earns more.');
      await maya.callRoute('filesUpload', { path, contents, mode: { '.tag': 'overwrite' } });
    };
    const find = async (client = oliver) => {
      const { result } = await client.callRoute('nzqSearch', { query_text: 'quokka', filters: [] });
      return result.results?.map(({ query_result }) => query_result?.title);
    };
    await upload('/Appraisals/Oliver.txt');
    expect(await find(maya)).toEqual(['Oliver.txt']);
    expect(await find()).toEqual([]);

    const created = await maya.callRoute('stacksCreateStack', { stack_data: { name: 'Review' } });
    const stack_id = created.result.stack?.sharing_id ?? '';
    const path = '/Appraisals/Oliver.txt';
    const { url } = (await maya.callRoute('sharingCreateSharedLinkWithSettings', { path })).result;
    await maya.callRoute('stacksV2CreateStackItem', { stack_id, items: [{ url }] });
    // Lying in a stack isn't enough: the colleague has to be a member of it.
    expect(await find()).toEqual([]);
    await maya.callRoute('stacksAddOrUpdateStackSharingMembers', {
      stack_id,
      members: [{ subject_ref: { '.tag': 'email', email }, permission: { '.tag': 'read' } }],
      notify: false,
      message: '',
    });
    expect(await find()).toEqual(['Oliver.txt']);

    // With the stack gone the first file is hidden again, so the last search must find the new one
    // alone, which lies in a folder of the team.
    await maya.callRoute('stacksDeleteStacks', { stack_ids: [stack_id] });
    await upload('/Projects/Company budget/Team.txt');
    expect(await find()).toEqual(['Team.txt']);
  } finally {
    await cloud.close();
  }
});
