/*
 * Turns the current lesson address and learner into a radio page: the lesson is loaded for the
 * 'radio' mode, and LessonContent gets its query together with the texts for waiting and failure.
 * The programme is passed as a function, so its element is made only when LessonContent calls it.
 */
import { View } from 'react-native';

import { useAsker } from '@/session/asker';
import { pageStyles } from '@/ui/pageStyles';
import { TopBar } from '@/ui/TopBar';
import { LessonContent } from '../LessonContent';
import type { LessonAddress } from '../lessonAddress';
import { useLesson } from '../useLesson';
import { useLessonAddress } from '../useLessonAddress';
import { RadioProgramme } from './RadioProgramme';

export function VocabRadioScreen() {
  const address = useLessonAddress();
  const { userId } = useAsker();
  // The key joins learner and lesson. When either changes, React mounts RadioLesson anew, and no
  // place or setting held in state below carries over to another wordbook.
  return (
    <View style={pageStyles.page}>
      <RadioLesson key={`${userId}:${address.key}`} address={address} />
    </View>
  );
}

function RadioLesson({ address }: { address: LessonAddress }) {
  const lesson = useLesson('radio', address);
  return (
    <LessonContent
      address={address}
      query={lesson.query}
      topBar={<TopBar title="背词电台" />}
      waiting={{ title: '正在读取词书', body: '正在装入词书电台。' }}
      failure={{ title: '词书读取失败', body: '请确认网络和 API 服务，稍后可继续播放。' }}
    >
      {() => <RadioProgramme lesson={lesson} />}
    </LessonContent>
  );
}
