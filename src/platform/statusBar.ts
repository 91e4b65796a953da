/** `style` names the content: "dark" for light screens, "light" over the camera. */
export { StatusBar as PlatformStatusBar } from 'expo-status-bar';
