import { externalDictionaryHosts } from '@/platform/externalDictionaryHosts';
import { buildLegalDocument } from './buildLegalDocument';
import { linkToSite } from './linkToSite';

export const permissionsAndSdks = buildLegalDocument({
  slug: 'permissions-and-sdks',
  title: '权限与第三方 SDK 清单',
  version: 'V1.3',
  updatedOn: '2026年12月25日',
  body: `> 本清单依次列出系统权限、不会申请的能力、第三方 SDK 与外部服务，最后附应用商店申报说明和发布检查项。

## 一、系统权限

| 权限 | 平台 | 申请时机 | 用途 | 能否拒绝 | 拒绝后的影响 |
| --- | --- | --- | --- | --- | --- |
| 麦克风 | Android、iOS | 首次进行跟读或情景对话时 | 录制您的朗读和发言，用于识别与评测 | 可以 | 无法录音，其他内容可正常学习 |
| 摄像头 | Android、iOS | 首次点击拍照时 | 拍摄要识别、解答或翻译的内容 | 可以 | 无法拍照，可从相册选择或输入文字 |
| 相册（照片选择） | Android、iOS | 点击选择图片时 | 读取您选中的那一张图片 | 可以 | 无法选择图片，可拍照或输入文字 |
| 网络访问 | Android、iOS | 同意隐私政策后 | 获取学习内容，同步学习进度 | 可在系统中关闭 | 只能使用离线内容 |
| 查看网络状态 | Android | 安装时由系统授予，不会询问 | 网络恢复后继续加载图片 | 不可以，不涉及个人信息 | 无 |
| 更改音频设置 | Android | 安装时由系统授予，不会询问 | 在录音和播放之间切换 | 不可以，不涉及个人信息 | 无 |

## 二、不会申请或读取的内容

- 通讯录、短信、通话记录、日历和精确或粗略位置；
- 蓝牙设备、附近设备、健康数据和通知；
- IMEI、MAC 地址、Android ID、广告标识符、SSID 和 BSSID；
- 已安装应用列表，以及其他应用的文件。

剪贴板只在您点击“粘贴”时读取，点击“复制”时写入。

## 三、权限与后台行为承诺

1. 同意隐私政策之前，不连接网络，不申请权限，不初始化第三方服务。
2. 权限只在使用对应功能时逐项申请，不会一次性索取，也不会因为您拒绝而影响其他功能。
3. 不在后台录音、拍照或读取相册，不自启动，不唤醒其他应用。
4. 录音和图片的本机副本只保存在本应用的私有目录中，删除账号时一并清除。

## 四、第三方 SDK 与外部服务

| 名称 | 标识 | 提供方 | 使用场景 | 处理的信息 | 隐私政策 |
| --- | --- | --- | --- | --- | --- |
| 微信 OpenSDK | \`com.tencent.mm.opensdk\` | 深圳市腾讯计算机系统有限公司 | 微信登录、微信客服 | 应用包名与签名、授权码、您在客服会话中发送的内容 | [查看](https://weixin.qq.com/cgi-bin/readtemplate?lang=zh_CN&t=weixin_agreement&s=privacy) |
| 通过 Apple 登录 | \`AuthenticationServices\` | Apple | iOS 登录 | 身份令牌、授权码；您选择提供的姓名和邮箱 | [查看](https://www.apple.com/legal/privacy/szh/) |
| Expo 模块 | \`expo.modules\` | 650 Industries, Inc. | 录音、拍照、文件与数据库等基础能力 | 仅在设备上运行，不向提供方发送个人信息 | [查看](https://expo.dev/privacy) |
| React Native | \`com.facebook.react\` | Meta Platforms, Inc. | 界面框架 | 仅在设备上运行，不向提供方发送个人信息 | [查看](https://opensource.fb.com/legal/privacy/) |
| 大БКРС | 外部网站，应用内无 SDK | 大БКРС | 您主动打开外部词典时 | 所查词语，以及浏览器访问网站时的一般信息 | ${linkToSite('查看', externalDictionaryHosts.bkrs, '此版本未接入')} |
| 千亿词库 | 外部网站，应用内无 SDK | 千亿词库 | 您主动打开外部词典时 | 所查词语，以及浏览器访问网站时的一般信息 | ${linkToSite('查看', externalDictionaryHosts.qianyix, '此版本未接入')} |

语音合成、语音识别、文字识别和 AI 回复由我们的服务器完成，应用内没有相应的第三方 SDK。服务器端的委托处理规则见《隐私政策》第五节。

## 五、应用商店申报说明

- 麦克风：用于跟读评测和 AI 情景对话，仅在用户按下录音按钮后录音。
- 摄像头：用于拍照识词、拍照解题和拍照翻译，仅在用户点击拍照后使用。
- 相册：用于选择需要识别的图片，仅读取用户选中的图片。
- 数据用途：用于提供应用功能，不用于广告和跨应用追踪。
- 账号删除：用户可在“我的”—“账号与安全”—“删除账号”中自行删除。

## 六、发布检查项

- [ ] 安装包实际声明的权限与第一节一致，没有多余权限。
- [ ] 安装包实际包含的第三方 SDK 与第四节一致。
- [ ] 首次启动并同意之前，没有任何网络请求和权限申请。
- [ ] 拒绝每一项权限后，对应页面有说明，其他功能可用。
- [ ] 各隐私政策链接可以打开，运营主体信息已填写完整。
- [ ] 应用商店填写的隐私信息与本清单一致。
`,
});
