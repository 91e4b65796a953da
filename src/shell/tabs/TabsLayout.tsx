/** Only newer iPhones offer a tab bar of the system's: see TabsLayout.ios.tsx. */
export { FallbackTabs as TabsLayout } from './FallbackTabs';
