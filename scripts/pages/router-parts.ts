import type { Plugin } from 'vite';

/**
 * The build keeps all components that the router makes by calls or names for developer tools: its links and
 * forms, which no page uses, and what they load ahead from a server. With this it sees that they can go.
 */
export const routerParts: Plugin = {
  name: 'router-parts',
  apply: 'build',
  transform: {
    filter: { id: /\/react-router\/dist\/.*\.js$/, code: '.displayName = ' },
    handler: (code) =>
      code
        .replaceAll(/^\w+\.displayName = "\w+";$/gm, '')
        .replaceAll(
          /^(const \w+ = )(?=React\$1\.(?:forwardRef|createContext)\()/gm,
          '$1/* @__PURE__ */ ',
        ),
  },
};
