import type { Plugin } from 'vite';

/**
 * Built pages shorten all names: whole ones are a tenth of their code. Those of errors stay, since logs
 * and other processes tell errors apart by them.
 */
export const namedErrors: Plugin = {
  name: 'named-errors',
  apply: 'build',
  enforce: 'pre',
  transform: {
    filter: { id: /\/src\/.*\.tsx?$/, code: /\bclass \w+ extends \w*Error\b/ },
    handler: (code) =>
      code.replaceAll(
        /\bclass (\w+) extends \w*Error\b[^{]*\{/g,
        (start, name) =>
          `${start} static { Object.defineProperty(this, 'name', { value: '${name}' }); }`,
      ),
  },
};
