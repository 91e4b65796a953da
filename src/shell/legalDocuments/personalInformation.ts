import { buildLegalDocument } from './buildLegalDocument';

export const personalInformation = buildLegalDocument({
  slug: 'personal-information',
  title: '个人信息收集清单',
  version: 'V1.1',
  updatedOn: '2026年12月25日',
  body: `本清单按功能列出沐澜语舍收集的个人信息。
`,
});
