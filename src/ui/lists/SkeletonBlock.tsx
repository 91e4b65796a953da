import { type DimensionValue, type StyleProp, View, type ViewStyle } from 'react-native';

type SkeletonBlockProps = {
  height: number;
  width?: DimensionValue;
  /** Corner radius. */
  rounded?: number;
  style?: StyleProp<ViewStyle>;
};

/** Stands where content will be. */
export function SkeletonBlock({ height, width = '100%', rounded = 10, style }: SkeletonBlockProps) {
  return (
    <View
      aria-hidden
      style={[{ height, width, borderRadius: rounded, backgroundColor: 'rgba(0,98,65,0.08)' }, style]}
    />
  );
}
