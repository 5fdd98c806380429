import { CameraView, Camera as ExpoCamera } from 'expo-camera';
import { StyleSheet } from 'react-native';
import type { Camera, Permission, QrCameraProps } from './contract';

const answer = ({ granted, canAskAgain }: Permission): Permission => ({ granted, canAskAgain });

export const camera: Camera = {
  permission: async () => answer(await ExpoCamera.getCameraPermissionsAsync()),
  askPermission: async () => answer(await ExpoCamera.requestCameraPermissionsAsync()),
};

/** Fills its parent. */
export const QrCamera = ({ onRead, onFailure }: QrCameraProps) => (
  <CameraView
    style={StyleSheet.absoluteFill}
    facing="back"
    barcodeScannerSettings={{ barcodeTypes: ['qr'] }}
    onBarcodeScanned={({ data }) => onRead(data)}
    onMountError={onFailure}
  />
);
