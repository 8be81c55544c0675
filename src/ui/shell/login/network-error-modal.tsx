import { Modal } from '#ui/design/modal/modal.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { type NetworkErrorProps, useNetworkErrorParts } from './network-error-parts.tsx';

/** There is no way to the cloud, so nobody can sign in. */
export function NetworkErrorModal(props: NetworkErrorProps) {
  const variants = { retry: 'primary', secondary: 'outline' } as const;
  const { title, message, buttons } = useNetworkErrorParts(props, variants);
  return (
    <Modal open>
      <Modal.Header>
        <Modal.Title>{title}</Modal.Title>
      </Modal.Header>
      <Modal.Body>
        <Text>{message}</Text>
      </Modal.Body>
      <Modal.Footer>{buttons}</Modal.Footer>
    </Modal>
  );
}
