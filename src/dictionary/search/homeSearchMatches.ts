import { beginnerVillage, featuredTools, type HomeToolEntry } from '@/ui/toolCatalogue';

/** The tools of the home screen whose title or description holds the text. */
export function getHomeSearchMatches(text: string): HomeToolEntry[] {
  const wanted = text.trim().toLowerCase();
  if (!wanted) return [];
  return [...featuredTools, ...beginnerVillage].filter(({ title, description }) =>
    `${title} ${description}`.toLowerCase().includes(wanted),
  );
}
