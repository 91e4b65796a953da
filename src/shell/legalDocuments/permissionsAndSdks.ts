import { buildLegalDocument } from './buildLegalDocument';

export const permissionsAndSdks = buildLegalDocument({
  slug: 'permissions-and-sdks',
  title: '权限与第三方 SDK 清单',
  version: 'V1.3',
  updatedOn: '2026年12月25日',
  body: `> 本清单先列系统权限，再列第三方 SDK 与外部服务。
`,
});
