import type { LucideIcon } from 'lucide-react-native';

import { uiKitThemeConfig } from './designTokens';

type IconProps = { glyph: LucideIcon; size?: number; color?: string; strokeWidth?: number; fill?: string };

/**
 * A line icon. Import each glyph from its own file, the package's root brings them all:
 * `import Mic from 'lucide-react-native/icons/mic'`, then `<Icon glyph={Mic} size={20} />`.
 * Screen readers pass over it: the control around it carries the name.
 */
export function Icon({ glyph: Glyph, color = uiKitThemeConfig.themes.light.color, ...look }: IconProps) {
  return <Glyph color={color} {...look} aria-hidden />;
}
