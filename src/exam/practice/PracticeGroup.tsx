import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';

import { PageAudioResourceGate } from '@/audio/PageAudioResourceGate';
import { usePreparedPageAudioTracks } from '@/audio/usePreparedPageAudioTracks';
import { QUESTION_CONTENT_CATEGORY_LABELS, type QuestionContentCategory } from '@/contracts';
import { ContentCorrectionDialog } from '@/dictionary';
import type { SignedInLearner } from '@/session/asker';
import { FieldScrollView } from '@/ui/layers/KeyboardRoom';
import { spacing } from '@/ui/designTokens';
import { Notice } from '@/ui/status/Notice';
import { wideColumn } from '@/ui/pageStyles';
import { ProgressBar } from '@/ui/ProgressBar';
import type { ContentQuery } from '@/ui/status/QueryContent';
import { ConfirmDialog } from '../ConfirmDialog';
import type {
  ExamPaperNavigationItem,
  ExamPaperPracticeGroupView,
  ExamPaperPracticeSession,
} from '../examPaperRecords';
import { buildClozeArticle, buildWordFormationArticle } from './articles';
import { ClozeChoiceDialog } from './ClozeChoiceDialog';
import { GroupMaterial } from './GroupMaterial';
import { GroupQuestions } from './GroupQuestions';
import { buildQuestionPracticeAudioGateKey, buildQuestionPracticeAudioTracks } from './listeningAudio';
import { PracticeBottomBar } from './PracticeBottomBar';
import { PracticeContent } from './PracticeContent';
import { PracticeMapSheet } from './PracticeMapSheet';
import { PracticeTopBar } from './PracticeTopBar';
import { GradingBanner, SendingBanner, TwoVersionsNotice } from './SubmissionNotices';
import { useGroupPractice } from './useGroupPractice';
import { useShownQuestion } from './useShownQuestion';

/** A group, or the one at which the session stands; and the question of it that the learner wants to see. */
export type VisitTarget = { groupId?: string; questionId?: string };

type PracticeGroupProps = {
  learner: SignedInLearner;
  view: ExamPaperPracticeGroupView;
  read: ContentQuery<ExamPaperPracticeGroupView>;
  /** Of the view in the cache. */
  queryKey: readonly unknown[];
  /** As the address names it. */
  category?: QuestionContentCategory;
  hasNextSession: boolean;
  wantedQuestionId?: string;
  /** From now on ask for this group, wherever the session stands. */
  onKeep: () => void;
  onVisit: (target: VisitTarget) => void;
  onLeave: () => void;
};

/** The page of one group: its material, its questions and the ways on. Another group needs another key. */
export function PracticeGroup({
  learner,
  view: known,
  read,
  queryKey,
  category,
  hasNextSession,
  wantedQuestionId,
  onKeep,
  onVisit,
  onLeave,
}: PracticeGroupProps) {
  const practice = useGroupPractice({
    learner,
    known,
    queryKey,
    category,
    hasNextSession,
    onKeep,
    onSkipped: ({ status }) => (status === 'completed' ? onLeave() : onVisit({})),
  });
  const { view, page, answers, correction, wrongBook } = practice;
  const { session, group, groupIndex, totalGroupCount, latestSubmission } = view;
  const { material, questions } = group;
  const indentFirstLine = ![session.category, category].includes('grammar');

  // Worked out once: the group stays the same.
  const [clozeArticle] = useState(() => buildClozeArticle(material.text, questions));
  const [wordFormationArticle] = useState(() => buildWordFormationArticle(material.text, questions));
  const [listeningTracks] = useState(() => buildQuestionPracticeAudioTracks(group));
  const audio = usePreparedPageAudioTracks(listeningTracks, learner.accessToken);

  const shown = useShownQuestion(clozeArticle !== null && !latestSubmission, wantedQuestionId);
  const openGap = page.isLocked ? undefined : questions.find(({ id }) => id === shown.openGapId);
  const [isMapOpen, setIsMapOpen] = useState(false);
  const { height: windowHeight } = useWindowDimensions();

  function openItem({ paperGroupId, paperQuestionId }: ExamPaperNavigationItem) {
    setIsMapOpen(false);
    if (paperGroupId === group.id) return shown.show(paperQuestionId);
    const groupId = paperGroupId === session.currentGroupId ? undefined : paperGroupId;
    onVisit({ groupId, questionId: paperQuestionId });
  }

  function takeNextStep() {
    switch (page.next?.kind) {
      case 'open':
        return openItem(page.next.item);
      case 'skip':
        return practice.skip();
      case 'goOn':
        return onVisit({});
      case 'leave':
        return onLeave();
    }
  }

  // A result is shown, and answers are sent, whatever becomes of a refresh.
  const readError = known.latestSubmission || practice.isBusy ? null : read.error;
  return (
    <PracticeContent query={{ ...read, error: readError }} failureCoversContent>
      {() => (
        <>
          <PracticeTopBar
            view={view}
            category={category}
            isBusy={practice.isBusy}
            canJump={page.canJump}
            onToggleWrongBook={wrongBook.toggle}
            onOpenMap={() => setIsMapOpen(true)}
            onCorrect={correction.open}
          />
          <View style={styles.room}>
            <PageAudioResourceGate
              mode="all"
              items={audio.items}
              manager={audio.manager}
              resetKey={buildQuestionPracticeAudioGateKey(group)}
            >
              <ProgressBar
                height={4}
                percent={((groupIndex + 1) / totalGroupCount) * 100}
                style={styles.progress}
              />
              <FieldScrollView ref={shown.places.scrollRef}>
                <View
                  ref={shown.places.contentRef}
                  // The last gaps, too, can be scrolled to a place above the dialog with their options.
                  style={[styles.content, openGap && { paddingBottom: windowHeight }]}
                >
                  <GroupMaterial
                    group={group}
                    title={category && material.title}
                    tracks={audio.tracks}
                    isArticle={clozeArticle !== null || wordFormationArticle !== null}
                    indentFirstLine={indentFirstLine}
                    isCovered={readError !== null}
                  />
                  {practice.shownVersion && !practice.isBusy && (
                    <TwoVersionsNotice shown={practice.shownVersion} onSwitch={practice.switchVersion} />
                  )}
                  <GroupQuestions
                    view={view}
                    clozeArticle={clozeArticle}
                    wordFormationArticle={wordFormationArticle}
                    answers={answers}
                    askedQuestions={practice.askedQuestions}
                    disabled={page.isLocked}
                    indentFirstLine={indentFirstLine}
                    correctionContext={practice.correctionContext}
                    places={shown.places}
                    onAnswer={practice.answer}
                    onChangeAnswers={practice.changeAnswers}
                    onOpenGap={shown.show}
                  />
                  {page.stage === 'submitting' && !page.submitButton && <SendingBanner />}
                  {page.stage === 'grading' && <GradingBanner />}
                  {practice.errorText ? <Notice text={practice.errorText} /> : null}
                </View>
              </FieldScrollView>
            </PageAudioResourceGate>
          </View>
          {/* A recording that can't be had holds up its own questions, not those that follow. */}
          <PracticeBottomBar
            page={page}
            onPrevious={() => page.previous && openItem(page.previous)}
            onSubmit={practice.submit}
            onNext={takeNextStep}
          />
          <ClozeChoiceDialog
            question={openGap}
            selectedOptionId={openGap && answers[openGap.id]?.selectedOptionId}
            onChoose={(questionId, selectedOptionId) => {
              practice.answer(questionId, { selectedOptionId });
              shown.closeGap();
            }}
            onClose={shown.closeGap}
          />
          <PracticeMapSheet
            visible={isMapOpen}
            navigation={view.navigation}
            sectionLabel={describeSection(session)}
            shownGroupId={group.id}
            onClose={() => setIsMapOpen(false)}
            onOpen={openItem}
          />
          <ConfirmDialog
            {...wrongBook.removalProps}
            title="移出错题本？"
            body="移出后，该题目将不再保留在错题本中。"
            action="移出"
          />
          <ContentCorrectionDialog {...correction.dialogProps} />
        </>
      )}
    </PracticeContent>
  );
}

function describeSection({ category, practiceCategoryLabel }: ExamPaperPracticeSession): string {
  return practiceCategoryLabel?.trim() || (category && QUESTION_CONTENT_CATEGORY_LABELS[category]) || '大题';
}

const styles = StyleSheet.create({
  room: { flex: 1 },
  progress: { borderRadius: 0 },
  content: { ...wideColumn, gap: spacing.page, padding: spacing.page, paddingBottom: spacing.major },
});
