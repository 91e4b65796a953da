import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { View } from 'react-native';

import { isMemberOf, QUESTION_CONTENT_CATEGORIES } from '@/contracts';
import { readRouteText, useAppLocalSearchParams, useAppRouter, useIsScreenInFront } from '@/platform/router';
import { useAsker } from '@/session/asker';
import { PageStatus } from '@/ui/status/PageStatus';
import { pageStyles } from '@/ui/pageStyles';
import { TopBar } from '@/ui/TopBar';
import { useGoBack } from '@/ui/useGoBack';
import { buildPracticeGroupQuery, type PracticeVisit } from '../examPaperQueries';
import { PracticeContent } from './PracticeContent';
import { PracticeGroup, type VisitTarget } from './PracticeGroup';

/** One session after another, each with its groups of questions. */
export function QuestionPracticeScreen() {
  const params = useAppLocalSearchParams();
  const sessionId = readRouteText(params.sessionId);
  const queuedSessionIds = readRouteText(params.sessionQueue).split(',');
  return (
    <View style={pageStyles.page}>
      {sessionId ? (
        <PracticeSession
          key={sessionId}
          sessionId={sessionId}
          category={readRouteText(params.category)}
          queuedSessionIds={queuedSessionIds.map((id) => id.trim()).filter(Boolean)}
        />
      ) : (
        <>
          <TopBar title="做题" />
          <PageStatus title="题目加载失败。" />
        </>
      )}
    </View>
  );
}

type PracticeSessionProps = {
  sessionId: string;
  /** As the address has it. */
  category: string;
  queuedSessionIds: string[];
};

function PracticeSession({ sessionId, category, queuedSessionIds }: PracticeSessionProps) {
  const router = useAppRouter();
  const goBack = useGoBack();
  const isInFront = useIsScreenInFront();
  const asker = useAsker();
  // Counted from the clock, since a reply to an earlier opening of the session may still be on its way.
  const [openedAt] = useState(Date.now);
  const [visit, setVisit] = useState<PracticeVisit & VisitTarget>({ number: openedAt });
  const query = buildPracticeGroupQuery(asker, sessionId, visit);
  const read = useQuery(query);

  /** To the next session, or back. */
  function leave() {
    // Another screen may have been opened meanwhile, or this one left already.
    if (!isInFront()) return;
    const [nextSessionId, ...others] = queuedSessionIds;
    if (!nextSessionId) return goBack();
    const sessionQueue = others.join(',');
    const params = { sessionId: nextSessionId, category, ...(sessionQueue && { sessionQueue }) };
    router.replace({ pathname: '/question-practice', params });
  }

  return (
    <PracticeContent query={read}>
      {(view) =>
        asker.accessToken && (
          <PracticeGroup
            // What was entered for a group goes with it.
            key={`${visit.number} ${view.group.id}`}
            learner={asker}
            view={view}
            read={read}
            queryKey={query.queryKey}
            category={isMemberOf(QUESTION_CONTENT_CATEGORIES, category) ? category : undefined}
            hasNextSession={queuedSessionIds.length > 0}
            wantedQuestionId={visit.questionId}
            onKeep={() =>
              setVisit((present) =>
                present.groupId === view.group.id ? present : { ...present, groupId: view.group.id },
              )
            }
            onVisit={(target) => setVisit({ number: visit.number + 1, ...target })}
            onLeave={leave}
          />
        )
      }
    </PracticeContent>
  );
}
