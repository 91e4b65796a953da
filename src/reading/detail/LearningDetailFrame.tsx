/*
 * Surrounds a loaded item with what the detail pages share: top bar, favourite, translation
 * switch, reading settings, and the states of waiting, failure and absence. The page passes its
 * query and a function for the item; the frame calls that function with the data and the learner's
 * look. Settings changed in the sheet go to the preferences and come back to the text through that
 * look.
 */
import Bookmark from 'lucide-react-native/icons/bookmark';
import Languages from 'lucide-react-native/icons/languages';
import { type ReactNode, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { colors } from '@/ui/designTokens';
import { Icon } from '@/ui/Icon';
import { PageStatus } from '@/ui/status/PageStatus';
import { type ContentQuery, QueryContent, type QueryContentProps } from '@/ui/status/QueryContent';
import { TopBar } from '@/ui/TopBar';
import {
  DEFAULT_READING_SHOW_TRANSLATIONS,
  type ReadingDisplayPreferences,
} from '../display/readingDisplayPreferences';
import { getDrawnFontFamily } from '../display/readingFont';
import { useReadingDisplayPreferences } from '../display/readingDisplayPreferencesStore';
import { ReadingSettingsSheet } from '../display/ReadingSettingsSheet';
import type { LearningDetailType } from '../readingRecords';
import { learningDetailTexts } from './learningDetailTexts';
import { useLearningFavorite } from './useLearningFavorite';

/** How the learner wants to read, for the texts of the page. */
export type LearningDetailLook = ReadingDisplayPreferences & { showTranslations: boolean };

type LearningDetailFrameProps<Item> = Pick<QueryContentProps<Item>, 'waiting' | 'failure'> & {
  type: LearningDetailType;
  id: string;
  query: ContentQuery<Item>;
  /** False where the item is for learners and nobody has signed in. */
  canAsk?: boolean;
  /**
   * A function and not finished elements, because item and look exist only once the query has
   * answered.
   */
  children: (item: Item, look: LearningDetailLook) => ReactNode;
};

/** What the pages of an article, a news item and an episode have in common: all but the item itself. */
export function LearningDetailFrame<Item extends { title: string }>({
  type,
  id,
  query,
  canAsk = true,
  waiting,
  failure = learningDetailTexts[type].failure,
  children,
}: LearningDetailFrameProps<Item>) {
  const texts = learningDetailTexts[type];
  const item = query.data;
  // Goes by the data and not by the state of the request, so an item that is being fetched again
  // still counts as loaded.
  const isLoaded = item !== undefined;
  const preferences = useReadingDisplayPreferences();
  // The sheet gets the font as chosen, while the text gets what `getDrawnFontFamily` makes of it.
  const { backgroundColor, fontFamily, textColor, textSize } = preferences;
  const [isSettingsOpen, setIsSettingsOpen] = useState(false);
  // Belongs to this page alone: it starts from the default at each mount, unlike the preferences,
  // which come from their store.
  const [showTranslations, setShowTranslations] = useState(DEFAULT_READING_SHOW_TRANSLATIONS);
  // Called before the item is there, as hooks must run at each drawing; `isLoaded` holds its
  // request back until then.
  const favorite = useLearningFavorite(type, id, isLoaded);

  // Built at each drawing, but the bar receives them only with a loaded item, so nothing can be
  // saved before it has arrived.
  const actions = [
    {
      key: 'reading-settings',
      label: '显示设置',
      icon: <Text style={styles.settingsGlyph}>Aa</Text>,
      onPress: () => setIsSettingsOpen(true),
    },
    {
      key: 'toggle-translation',
      label: showTranslations ? '隐藏译文' : '显示译文',
      icon: (
        <Icon
          glyph={Languages}
          size={20}
          color={showTranslations ? colors.greenQuiet : colors.espressoSoft}
        />
      ),
      onPress: () => setShowTranslations(!showTranslations),
    },
    {
      key: 'favorite',
      label: favorite.isSaved ? '取消收藏' : texts.favoriteLabel,
      icon: favorite.isSaved ? (
        <Icon glyph={Bookmark} size={20} color={colors.gold} fill={colors.gold} />
      ) : (
        <Icon glyph={Bookmark} size={20} color={colors.espresso} />
      ),
      onPress: favorite.toggle,
    },
  ];

  // The order matters. A missing id comes first, as there is nothing to ask for; then an item that
  // may not be asked for; only then the query's own states.
  function renderBody() {
    if (id === '') return <PageStatus {...texts.missing} />;
    // Without this the page would hand over to a query that the learner cannot have answered. Data
    // that is there already is still shown.
    if (!isLoaded && !canAsk) return <PageStatus {...texts.notFound} />;
    return (
      <QueryContent query={query} waiting={waiting} failure={failure}>
        {(loaded) =>
          children(loaded, {
            backgroundColor,
            fontFamily: getDrawnFontFamily(fontFamily),
            textColor,
            textSize,
            showTranslations,
          })
        }
      </QueryContent>
    );
  }

  // A title that is missing or only blanks gives way to the fallback, also after loading.
  return (
    <View style={[styles.screen, { backgroundColor }]}>
      <TopBar title={item?.title.trim() || texts.fallbackTitle} actions={isLoaded ? actions : []} />
      {renderBody()}
      <ReadingSettingsSheet
        open={isSettingsOpen}
        onOpenChange={setIsSettingsOpen}
        textSize={textSize}
        backgroundColor={backgroundColor}
        textColor={textColor}
        fontFamily={fontFamily}
        onTextSizeChange={preferences.setTextSize}
        onBackgroundThemeChange={(theme) => {
          // A background theme brings its own text colour and replaces the one picked before. The
          // learner can still change the colour alone afterwards.
          preferences.setBackgroundColor(theme.backgroundColor);
          preferences.setTextColor(theme.textColor);
        }}
        onTextColorChange={preferences.setTextColor}
        onFontFamilyChange={preferences.setFontFamily}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  settingsGlyph: { fontSize: 17, lineHeight: 22, fontWeight: '700', color: colors.espresso },
});
