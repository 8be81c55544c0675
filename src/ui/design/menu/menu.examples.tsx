/*
 * Shows the menu components in a gallery, as a map from a name to a function that renders one
 * example. Example builds a whole menu with a trigger, a panel and a submenu, and hands its
 * remaining props to the wrapper, so one component serves both the plain and the sliding variant.
 * Rows holds the sample rows that Example puts in its panel and that the "Rows" entry shows in the
 * page without a trigger. The handlers given here are empty, so a choice changes no data.
 */
import { Button } from '../button/button.tsx';
import type { Examples } from '../gallery/examples.ts';
import { Check, Close, Info } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { DropdownMenu } from './dropdown-menu.tsx';
import { Menu } from './menu.ts';
import type { MenuWrapperProps } from './menu-wrapper.tsx';

export const examples: Examples = {
  Menu: () => <Example label="Sort" />,
  // Built from data, not from children: each inner array of sections is one group, here three of
  // them. The first entry has no onClick, and "download" has subItems in its place.
  DropdownMenu: () => (
    <DropdownMenu
      anchor={
        <Button variant="opacity" withDropdownIcon>
          Account
        </Button>
      }
      placement="bottom-start"
      config={{
        sections: [
          [{ key: 'who', title: 'Ada Quist', subtitle: 'ada@example.com' }],
          [
            { key: 'all', title: 'All stacks', selected: true, onClick: () => {} },
            { key: 'mine', title: 'Only mine', onClick: () => {} },
            {
              key: 'download',
              title: 'Download',
              subItems: [{ key: 'mobile', title: 'Mobile app', onClick: () => {} }],
            },
          ],
          [{ key: 'leave', title: 'Log out', tone: 'destructive', onClick: () => {} }],
        ],
      }}
    />
  ),
  'Sliding submenus': () => <Example label="More" slideSubmenu />,
  // The render function ignores the trigger and content handles, so these rows stand open in the
  // page. The plain div supplies the menu role and the label by hand.
  Rows: () => (
    <div style={{ width: 280 }}>
      <Menu.Wrapper isBlock isPortaled={false}>
        {() => (
          <div role="menu" aria-label="Rows">
            <Rows />
          </div>
        )}
      </Menu.Wrapper>
    </div>
  ),
};

/**
 * The label goes to the trigger, and what is left, such as slideSubmenu, to Menu.Wrapper.
 */
function Example({ label, ...props }: { label: string } & Partial<MenuWrapperProps>) {
  return (
    <Menu.Wrapper {...props}>
      {({ getTriggerProps, getContentProps }) => (
        <>
          <Button variant="opacity" withDropdownIcon {...getTriggerProps()}>
            {label}
          </Button>
          <Menu.Content {...getContentProps()} minWidth={220}>
            <Rows />
            <Menu.Segment>
              <Menu.Submenu withTriggerContent="Move to">
                <Menu.Segment>
                  <Menu.ActionItem value="inbox">Inbox</Menu.ActionItem>
                  <Menu.ActionItem value="archive">Archive</Menu.ActionItem>
                </Menu.Segment>
              </Menu.Submenu>
            </Menu.Segment>
          </Menu.Content>
        </>
      )}
    </Menu.Wrapper>
  );
}

/**
 * Has no wrapper of its own, so it must be rendered inside a Menu.Wrapper. The selected mark is a
 * constant and stays on "Last edited" in the props whatever is chosen.
 */
function Rows() {
  return (
    <>
      <Menu.Segment withLabel="Sort by">
        <Menu.SelectItem value="name">Name</Menu.SelectItem>
        <Menu.SelectItem value="edited" selected>
          Last edited
        </Menu.SelectItem>
      </Menu.Segment>
      <Menu.Segment>
        <Menu.ActionItem
          value="share"
          withLeftAccessory={<UIIcon src={Info} size="small" />}
          withSubtitle="Anyone with the link"
        >
          Share
        </Menu.ActionItem>
        <Menu.LinkItem href="#menu" withLeftAccessory={<UIIcon src={Check} size="small" />}>
          Open in the browser
        </Menu.LinkItem>
        <Menu.ActionItem value="copy" disabled>
          Copy link
        </Menu.ActionItem>
        <Menu.ActionItem
          value="delete"
          tone="destructive"
          withLeftAccessory={<UIIcon src={Close} size="small" />}
        >
          Delete
        </Menu.ActionItem>
      </Menu.Segment>
    </>
  );
}
