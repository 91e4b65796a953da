import type { BottomTabBarProps } from 'expo-router/js-tabs';
import BookMarked from 'lucide-react-native/icons/book-marked';
import BookOpenText from 'lucide-react-native/icons/book-open-text';
import CircleUserRound from 'lucide-react-native/icons/circle-user-round';
import House from 'lucide-react-native/icons/house';
import PencilLine from 'lucide-react-native/icons/pencil-line';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { appTabs, type AppTabDefinition } from '@/contracts';
import { describeSelection } from '@/ui/describeSelection';
import { colors, radii, typography } from '@/ui/designTokens';

const icons: Record<AppTabDefinition['icon'], typeof House> = {
  home: House,
  bookMarked: BookMarked,
  pencilLine: PencilLine,
  bookOpenText: BookOpenText,
  circleUserRound: CircleUserRound,
};

/** The application's own tab bar, drawn wherever the system has none of its own to offer. */
export function FallbackTabBar({ state, descriptors, navigation, insets }: BottomTabBarProps) {
  return (
    <View style={[styles.bar, { paddingBottom: insets.bottom }]}>
      <View style={styles.row}>
        {state.routes.map((route, place) => {
          const tab = appTabs.find(({ name }) => name === route.name);
          if (!tab) return null;
          const isFocused = place === state.index;
          const options = descriptors[route.key]?.options;
          const label = options?.title ?? tab.title;
          const color = isFocused ? colors.greenDeep : colors.espresso;
          const Icon = icons[tab.icon];

          const press = () => {
            const event = navigation.emit({ type: 'tabPress', target: route.key, canPreventDefault: true });
            if (!isFocused && !event.defaultPrevented) navigation.navigate(route.name, route.params);
          };

          return (
            <Pressable
              key={route.key}
              role="button"
              aria-label={options?.tabBarAccessibilityLabel ?? label}
              {...describeSelection(isFocused)}
              testID={options?.tabBarButtonTestID}
              onPress={press}
              onLongPress={() => navigation.emit({ type: 'tabLongPress', target: route.key })}
              style={({ pressed }) => [styles.button, pressed && styles.pressed]}
            >
              <Icon size={24} strokeWidth={2.1} color={color} />
              <Text style={[styles.label, { color }]}>{label}</Text>
            </Pressable>
          );
        })}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    zIndex: 1,
    paddingHorizontal: 8,
    backgroundColor: colors.foam,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: 'rgba(0,0,0,0.06)',
    shadowColor: '#000',
    shadowOffset: { width: 0, height: -1 },
    shadowOpacity: 0.06,
    shadowRadius: 3,
    elevation: 4,
  },
  row: { height: 56, marginHorizontal: 4, flexDirection: 'row', alignItems: 'center' },
  button: {
    flex: 1,
    height: 52,
    gap: 2,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radii.control,
  },
  pressed: { opacity: 0.76 },
  label: { ...typography.micro, fontWeight: '600' },
});
