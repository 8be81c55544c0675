import type { Plugin } from 'vite';

/**
 * The router names its parts for developer tools. Only for that, the build would keep those that no page
 * uses, such as forms and what they load ahead from a server.
 */
export const routerParts: Plugin = {
  name: 'router-parts',
  apply: 'build',
  transform: {
    filter: { id: /\/react-router\/dist\/.*\.js$/, code: '.displayName = ' },
    handler: (code) => code.replaceAll(/^\w+\.displayName = "\w+";$/gm, ''),
  },
};
