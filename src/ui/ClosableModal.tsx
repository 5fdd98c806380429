import { Modal, type ModalProps } from 'react-native';
import { useBackButton } from './backButton';

type ClosableModalProps = Omit<ModalProps, 'onRequestClose'> & { onClose: () => void };

/** A modal that the back button closes. On the phone a modal hears it by itself, in a browser it does not. */
export function ClosableModal({ onClose, visible = true, ...modal }: ClosableModalProps) {
  useBackButton(onClose, visible);
  return <Modal {...modal} visible={visible} onRequestClose={onClose} />;
}
