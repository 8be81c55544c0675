import { createHash } from 'node:crypto';
import { mkdir, readdir, readFile, rm, writeFile } from 'node:fs/promises';
import { extname, join } from 'node:path';

/**
 * Icons of other programs as images that pages can load. A file is named after what it is the icon
 * of and after its contents, so that a changed icon has another address.
 */
export class ApplicationIconCache {
  readonly #folder: string;
  readonly #address: string;
  /** Names of the files by what they are the icons of. */
  readonly #names: Map<string, string>;

  private constructor(options: { folder: string; address: string }, names: readonly string[]) {
    this.#folder = options.folder;
    this.#address = options.address;
    this.#names = new Map(names.map((name) => [name.split('-', 1)[0] ?? '', name]));
  }

  /** Pages find the files of the folder below the address. */
  static async open(options: { folder: string; address: string }): Promise<ApplicationIconCache> {
    await mkdir(options.folder, { recursive: true });
    return new ApplicationIconCache(options, await readdir(options.folder));
  }

  /** Address of the icon of the application at this path. */
  find(application: string): string | undefined {
    const name = this.#names.get(shortHash(application));
    return name && this.#address + name;
  }

  /** Copies the image, in the place of the icon that the application had. */
  async store(application: string, image: string): Promise<string> {
    const key = shortHash(application);
    const content = await readFile(image);
    const name = `${key}-${shortHash(content)}${extname(image).toLowerCase()}`;
    const former = this.#names.get(key);
    if (former !== name) {
      await writeFile(join(this.#folder, name), content);
      this.#names.set(key, name);
      if (former) await rm(join(this.#folder, former), { force: true });
    }
    return this.#address + name;
  }
}

function shortHash(content: string | Uint8Array): string {
  return createHash('sha256').update(content).digest('hex').slice(0, 24);
}
