import { Text, type TextProps } from 'react-native';

type HeadingProps = TextProps & { level?: 1 | 2 | 3 | 4 };

/** Names a part of a page, so that a screen reader can leap to it. Only the page's own title is of level 1. */
export function Heading({ level = 2, ...text }: HeadingProps) {
  return <Text role="heading" aria-level={level} {...text} />;
}
