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
    await upload('/Boats/Prices.csv', 'Café;14');
    const find = async (query_text: string) => {
      const { result } = await client.callRoute('nzqSearch', { query_text, filters: [] });
      return result.results?.map(({ query_result }) => query_result?.title);
    };
    await expect.poll(() => find('"sailboats"')).toEqual(['Letter.rtf']);
    expect(await find('"café"')).toContain('Prices.csv');
  } finally {
    await cloud.close();
  }
});
