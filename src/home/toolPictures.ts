import beginnerVocabulary from '@assets/images/home-tools/beginner-vocabulary.png';
import commonSentences from '@assets/images/home-tools/common-sentences.png';
import grammarGuide from '@assets/images/home-tools/grammar-guide.png';
import phonicsTraining from '@assets/images/home-tools/phonics-training.png';
import photoQuestionSolving from '@assets/images/home-tools/photo-question-solving.png';
import photoWordRecognition from '@assets/images/home-tools/photo-word-recognition.png';
import russianAlphabet from '@assets/images/home-tools/russian-alphabet.png';
import russianNews from '@assets/images/home-tools/russian-news.png';
import russianPodcast from '@assets/images/home-tools/russian-podcast.png';
import scenarioDialogue from '@assets/images/home-tools/scenario-dialogue.png';
import textToAudio from '@assets/images/home-tools/text-to-audio.png';
import translation from '@assets/images/home-tools/translation.png';
import type { HomeToolEntry } from '@/ui/toolCatalogue';

/** Each on a disc of its own, green or, for beginners, warm. */
export const toolPictures: Record<HomeToolEntry['picture'], number> = {
  'grammar-guide': grammarGuide,
  translation,
  'scenario-dialogue': scenarioDialogue,
  'russian-news': russianNews,
  'russian-podcast': russianPodcast,
  'photo-word-recognition': photoWordRecognition,
  'photo-question-solving': photoQuestionSolving,
  'text-to-audio': textToAudio,
  'russian-alphabet': russianAlphabet,
  'phonics-training': phonicsTraining,
  'beginner-vocabulary': beginnerVocabulary,
  'common-sentences': commonSentences,
};
