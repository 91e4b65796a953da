import { StyleSheet, Text, View } from 'react-native';

/** Stands in for a screen whose feature has not been opened to learners yet. */
export function NotOpenYetScreen() {
  return (
    <View style={styles.page}>
      <Text>这个功能还没有开放</Text>
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1, alignItems: 'center', justifyContent: 'center' } });
