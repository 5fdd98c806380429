import { Modal, type ModalProps } from 'react-native';
import { useBackButton } from './backButton';

type ClosableModalProps = Omit<ModalProps, 'onRequestClose'> & {
  /** What a screen reader calls it. */
  name: string;
  onClose: () => void;
};

/** A modal that the back button closes. On the phone a modal hears it by itself, in a browser it does not. */
export function ClosableModal({ name, onClose, visible = true, ...modal }: ClosableModalProps) {
  useBackButton(onClose, visible);
  return <Modal {...modal} aria-label={name} visible={visible} onRequestClose={onClose} />;
}
