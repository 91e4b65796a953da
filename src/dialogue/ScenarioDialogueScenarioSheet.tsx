import Check from 'lucide-react-native/icons/check';
import Coffee from 'lucide-react-native/icons/coffee';
import MessageCircle from 'lucide-react-native/icons/message-circle';
import Plane from 'lucide-react-native/icons/plane';
import TrainFront from 'lucide-react-native/icons/train-front';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { AppBottomSheet } from '@/ui/layers/AppBottomSheet';
import { describeSelection } from '@/ui/describeSelection';
import { colors, pressedLooks, radii, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { Icon } from '@/ui/Icon';
import { cardFrame } from '@/ui/pageStyles';
import type { ScenarioDialogueScenarioOption } from './dialogueConfig';

const GLYPHS = { coffee: Coffee, plane: Plane, train: TrainFront, chat: MessageCircle };

type ScenarioDialogueScenarioSheetProps = {
  open: boolean;
  onClose: () => void;
  scenarioOptions: ScenarioDialogueScenarioOption[];
  selectedScenario: string;
  onSelectScenario: (scenarioId: string) => void;
};

export function ScenarioDialogueScenarioSheet({
  open,
  onClose,
  scenarioOptions,
  selectedScenario,
  onSelectScenario,
}: ScenarioDialogueScenarioSheetProps) {
  return (
    <AppBottomSheet
      label="切换情景"
      visible={open}
      onClose={onClose}
      snapPoints={['72%']}
      backgroundColor={colors.ceramic}
      contentContainerStyle={styles.content}
    >
      <Heading style={styles.heading}>切换情景</Heading>
      <View style={styles.grid}>
        {scenarioOptions.map((option) => (
          <ScenarioCard
            key={option.id}
            option={option}
            selected={option.id === selectedScenario}
            onPress={() => onSelectScenario(option.id)}
          />
        ))}
      </View>
    </AppBottomSheet>
  );
}

type ScenarioCardProps = {
  option: ScenarioDialogueScenarioOption;
  selected: boolean;
  onPress: () => void;
};

function ScenarioCard({ option: { title, subtitle, icon }, selected, onPress }: ScenarioCardProps) {
  return (
    <Pressable
      role="button"
      {...describeSelection(selected)}
      onPress={onPress}
      style={({ pressed }) => [styles.card, selected && styles.selectedCard, pressed && styles.pressed]}
    >
      <View style={styles.tile}>
        <Icon glyph={GLYPHS[icon]} size={24} color={colors.greenQuiet} />
      </View>
      <Text style={styles.title}>{title}</Text>
      <Text style={styles.subtitle}>{subtitle}</Text>
      {selected && (
        <View style={styles.badge}>
          <Icon glyph={Check} size={15} color={colors.foam} strokeWidth={3} />
        </View>
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  content: { gap: spacing.page },
  heading: { ...typography.sectionTitle, paddingRight: 44, fontWeight: '700', color: colors.greenHouse },
  grid: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', rowGap: spacing.page },
  card: { ...cardFrame, width: '48%', gap: spacing.inline, padding: spacing.page, borderRadius: radii.sheet },
  selectedCard: { borderColor: colors.greenQuiet },
  pressed: pressedLooks.sunk,
  tile: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 48,
    height: 48,
    marginBottom: spacing.group,
    borderRadius: radii.full,
    backgroundColor: colors.greenSoft,
  },
  title: { ...typography.cardTitle, fontWeight: '700', color: colors.greenHouse },
  subtitle: { ...typography.label, color: colors.espressoSoft },
  badge: {
    position: 'absolute',
    top: -8,
    right: -6,
    alignItems: 'center',
    justifyContent: 'center',
    width: 26,
    height: 26,
    borderWidth: 2,
    borderColor: colors.ceramic,
    borderRadius: radii.full,
    backgroundColor: colors.greenQuiet,
  },
});
