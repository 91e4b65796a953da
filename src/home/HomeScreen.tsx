import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { PlatformStatusBar } from '@/platform/statusBar';
import { colors, spacing } from '@/ui/designTokens';
import { pageStyles } from '@/ui/pageStyles';
import { beginnerVillage, featuredTools } from '@/ui/toolCatalogue';
import { HomeHero } from './HomeHero';
import { SectionCard } from './SectionCard';
import { useToolSelection } from './useToolSelection';

/** The way into every tool. */
export function HomeScreen() {
  const selectTool = useToolSelection();
  const [sectionWidth, setSectionWidth] = useState(0);

  return (
    <ScrollView style={styles.page} contentContainerStyle={pageStyles.tabContent}>
      <PlatformStatusBar style="light" />
      <HomeHero selectTool={selectTool} sectionWidth={sectionWidth} />
      <View style={styles.sections}>
        <SectionCard
          title="常用功能"
          items={featuredTools}
          onSelect={selectTool}
          onLayout={(event) => setSectionWidth(Math.ceil(event.nativeEvent.layout.width))}
        />
        <SectionCard title="新手村" items={beginnerVillage} onSelect={selectTool} />
      </View>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.cream },
  sections: {
    alignSelf: 'center',
    gap: spacing.page,
    width: '100%',
    maxWidth: 892,
    paddingTop: spacing.page,
    paddingHorizontal: spacing.page,
  },
});
