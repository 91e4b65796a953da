export type BundledLegalDocumentSlug =
  'privacy-policy' | 'user-agreement' | 'personal-information' | 'permissions-and-sdks';

export type LegalDocument<Slug extends string = BundledLegalDocumentSlug> = {
  slug: Slug;
  title: string;
  /** "V1.5"; compared as exact text. */
  version: string;
  markdown: string;
};

type LegalDocumentSource<Slug extends string> = {
  slug: Slug;
  title: string;
  version: string;
  updatedOn: string;
  effectiveOn?: string;
  /** Markdown, from the introduction on. */
  body: string;
};

/** Sets the heading and the lines with dates and version, so that a version is written in one place only. */
export function buildLegalDocument<Slug extends string>({
  slug,
  title,
  version,
  updatedOn,
  effectiveOn,
  body,
}: LegalDocumentSource<Slug>): LegalDocument<Slug> {
  const facts = [`更新日期：${updatedOn}`, effectiveOn && `生效日期：${effectiveOn}`, `版本：${version}`];
  const factLines = facts.filter(Boolean).map((fact) => `${fact}  `);
  return { slug, title, version, markdown: [`# 沐澜语舍${title}`, '', ...factLines, '', body].join('\n') };
}
