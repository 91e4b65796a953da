/** The guide's table of contents. */
export const GRAMMAR_OVERVIEW_SECTIONS = [
  {
    accent: 'green',
    partTitle: '第一篇 词法',
    title: '词法体系',
    pointCount: 132,
    chapterCount: 11,
    chapters: [
      { code: '01', title: '词的构成', pointCount: 5 },
      { code: '02', title: '名词', pointCount: 20 },
      { code: '03', title: '形容词', pointCount: 15 },
      { code: '04', title: '数词', pointCount: 17 },
      { code: '05', title: '代词', pointCount: 20 },
      { code: '06', title: '动词', pointCount: 30 },
      { code: '07', title: '副词', pointCount: 3 },
      { code: '08', title: '前置词', pointCount: 11 },
      { code: '09', title: '连接词', pointCount: 3 },
      { code: '10', title: '语气词', pointCount: 6 },
      { code: '11', title: '感叹词', pointCount: 2 },
    ],
  },
  {
    accent: 'gold',
    partTitle: '第二篇 句法',
    title: '句法体系',
    pointCount: 67,
    chapterCount: 11,
    chapters: [
      { code: '12', title: '句子分类', pointCount: 5 },
      { code: '13', title: '双部句', pointCount: 11 },
      { code: '14', title: '句子次要成分', pointCount: 13 },
      { code: '15', title: '单部句', pointCount: 5 },
      { code: '16', title: '同等成分', pointCount: 4 },
      { code: '17', title: '同等成分中的一致', pointCount: 2 },
      { code: '18', title: '独立成分', pointCount: 6 },
      { code: '19', title: '并列复合句', pointCount: 3 },
      { code: '20', title: '主从复合句', pointCount: 12 },
      { code: '21', title: '无连接词复合句', pointCount: 4 },
      { code: '22', title: '引语', pointCount: 2 },
    ],
  },
] as const;

export type GrammarOverviewSection = (typeof GRAMMAR_OVERVIEW_SECTIONS)[number];
