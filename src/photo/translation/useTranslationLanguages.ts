import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';

import { readRouteText, type useAppLocalSearchParams } from '@/platform/router';
import { buildTranslationLanguagesQuery } from './translationQueries';
import { canUseAsSource, canUseAsTarget } from './translationStatus';

type Languages = { sourceLanguage: string; targetLanguage: string };

/** From which language into which. The two are never the same. */
export function useTranslationLanguages(
  params: ReturnType<typeof useAppLocalSearchParams>,
  prefill: Languages,
) {
  const list = useQuery(buildTranslationLanguagesQuery());
  /** Languages that the address or the learner has named; the server's own suggestion stands in for the others. */
  const [chosen, setChosen] = useState<Partial<Languages>>(() => ({
    ...(readRouteText(params.sourceLanguage) && { sourceLanguage: prefill.sourceLanguage }),
    ...(readRouteText(params.targetLanguage) && { targetLanguage: prefill.targetLanguage }),
  }));

  const {
    languages: names = [],
    defaultSourceLanguage = prefill.sourceLanguage,
    defaultTargetLanguage = prefill.targetLanguage,
  } = list.data ?? {};
  const sources = names.filter(canUseAsSource);
  const targets = names.filter(canUseAsTarget);
  const { sourceLanguage = defaultSourceLanguage, targetLanguage = defaultTargetLanguage } = chosen;

  return {
    list,
    languages: { sourceLanguage, targetLanguage },
    names,
    sources,
    targets,
    setSource(source: string) {
      const other = targets.find(({ code }) => code !== source)?.code ?? 'ru';
      setChosen({
        sourceLanguage: source,
        targetLanguage: targetLanguage === source ? other : targetLanguage,
      });
    },
    setTarget(target: string) {
      const other = sources.find(({ code }) => code !== target)?.code ?? 'zh';
      setChosen({
        sourceLanguage: sourceLanguage === target ? other : sourceLanguage,
        targetLanguage: target,
      });
    },
    /**
     * Translates from the language that a text turns out to be in. Whoever wanted to translate into that one reads the
     * text in the other. Gives the languages that are chosen now: the same ones, if nobody can choose the text's.
     */
    follow(textLanguage: string): Languages {
      if (!sources.some(({ code }) => code === textLanguage)) return { sourceLanguage, targetLanguage };
      const others = targets.map(({ code }) => code).filter((code) => code !== textLanguage);
      const other = others.includes(sourceLanguage) ? sourceLanguage : (others[0] ?? sourceLanguage);
      const followed = {
        sourceLanguage: textLanguage,
        targetLanguage: targetLanguage === textLanguage ? other : targetLanguage,
      };
      setChosen(followed);
      return followed;
    },
    swap: () => setChosen({ sourceLanguage: targetLanguage, targetLanguage: sourceLanguage }),
  };
}
