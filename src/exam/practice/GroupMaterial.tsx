import Info from 'lucide-react-native/icons/info';
import VolumeX from 'lucide-react-native/icons/volume-x';
import { StyleSheet, Text, View } from 'react-native';

import type { CommonAudioFileTrack } from '@/audio/commonAudioTracks';
import { colors, radii, spacing, typography } from '@/ui/designTokens';
import { Heading } from '@/ui/text/Heading';
import { Icon } from '@/ui/Icon';
import { StaticSelectableText } from '@/ui/text/StaticSelectableText';
import type { ExamPaperGroup } from '../examPaperRecords';
import { exerciseStyles } from './exerciseStyles';
import { indentExerciseParagraphs } from './inlineTemplate';
import { isListeningGroup, shouldShowMissingListeningAudio } from './listeningAudio';
import { ListeningAudioCard } from './ListeningAudioCard';
import { ListeningMaterialDisclosure, TranslationDisclosure } from './TextDisclosure';
import { TranslationArticleText } from './TranslationArticleText';

type GroupMaterialProps = {
  group: ExamPaperGroup;
  /** Of the text, unless the page itself is called so. */
  title?: string | null;
  /** Of the group's sounds, from the device where they are there. */
  tracks: CommonAudioFileTrack[];
  /** The questions stand within the text and bring it themselves. */
  isArticle: boolean;
  indentFirstLine: boolean;
  /** A failure lies over the page. */
  isCovered: boolean;
};

/** What the questions are about: how to answer, what to hear, what to read. */
export function GroupMaterial({
  group,
  title,
  tracks,
  isArticle,
  indentFirstLine,
  isCovered,
}: GroupMaterialProps) {
  const { instructions, text, translation } = group.material;
  const isListening = isListeningGroup(group);
  const hasTranscript = isListening && Boolean(text);
  return (
    <>
      {instructions ? (
        <View style={styles.instructions}>
          <Icon glyph={Info} size={18} color={colors.greenQuiet} />
          <Text style={styles.instructionsText}>{instructions}</Text>
        </View>
      ) : null}
      {title && text && !isListening ? (
        <Heading selectable style={styles.title}>
          {title}
        </Heading>
      ) : null}
      {shouldShowMissingListeningAudio(group) && <MissingAudioAlert />}
      {text && !isListening && !isArticle ? (
        <View style={exerciseStyles.card}>
          <MaterialText group={group} text={text} indentFirstLine={indentFirstLine} />
          {translation ? <TranslationDisclosure text={translation} /> : null}
        </View>
      ) : null}
      {tracks.length > 0 || hasTranscript ? (
        <View style={exerciseStyles.card}>
          {tracks.length > 0 && <ListeningAudioCard tracks={tracks} isCovered={isCovered} />}
          {hasTranscript && text ? (
            <ListeningMaterialDisclosure
              transcript={text}
              translation={translation}
              indentFirstLine={indentFirstLine}
            />
          ) : null}
        </View>
      ) : null}
    </>
  );
}

type MaterialTextProps = Pick<GroupMaterialProps, 'group' | 'indentFirstLine'> & { text: string };

function MaterialText({ group, text, indentFirstLine }: MaterialTextProps) {
  if (group.questions.some(({ questionType }) => questionType === 'translation')) {
    return <TranslationArticleText text={text} indentFirstLine={indentFirstLine} />;
  }
  return (
    <StaticSelectableText
      text={indentFirstLine ? indentExerciseParagraphs(text) : text}
      style={exerciseStyles.text}
    />
  );
}

function MissingAudioAlert() {
  return (
    <View role="alert" style={[exerciseStyles.card, styles.alert]}>
      <Icon glyph={VolumeX} size={22} color="#8a6a1f" />
      <View style={styles.alertTexts}>
        <Text style={styles.alertTitle}>听力音频尚未配置</Text>
        <Text style={exerciseStyles.note}>你仍可查看题目并继续作答。</Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  instructions: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    gap: spacing.group,
    padding: spacing.card,
    backgroundColor: colors.greenMist,
    borderRadius: radii.card,
  },
  instructionsText: { ...typography.label, flex: 1, color: colors.greenHouse },
  title: { ...typography.sectionTitle, color: colors.greenHouse, fontWeight: '800', textAlign: 'center' },
  alert: {
    flexDirection: 'row',
    alignItems: 'center',
    backgroundColor: colors.goldLightest,
    borderColor: colors.gold,
  },
  alertTexts: { flex: 1 },
  alertTitle: { ...typography.cardTitle, color: colors.greenHouse, fontWeight: '700' },
});
