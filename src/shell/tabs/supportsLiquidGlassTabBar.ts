/** iOS draws its own glass tab bar from version 26 on. */
export function supportsLiquidGlassTabBar(os: string, version: string | number): boolean {
  return os === 'ios' && Number.parseFloat(String(version)) >= 26;
}
