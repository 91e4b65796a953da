import { CameraView, useCameraPermissions } from 'expo-camera';
import { useImperativeHandle, useRef } from 'react';
import { StyleSheet } from 'react-native';
import type { PlatformCameraViewComponent, UsePlatformCameraPermissions } from './camera.types';

export const usePlatformCameraPermissions: UsePlatformCameraPermissions = useCameraPermissions;

export const PlatformCameraView: PlatformCameraViewComponent = ({ ref, ...props }) => {
  const camera = useRef<CameraView>(null);
  useImperativeHandle(ref, () => camera.current!, []);
  return <CameraView {...props} ref={camera} style={StyleSheet.absoluteFill} />;
};
