/** `voice` names the voice to the server; the other texts are for people. */
export type ScenarioDialogueVoiceOption = { voice: string; displayName: string; description: string };

/**
 * Matches the `voice` of the first option below. Whoever renames or removes that entry has to
 * change this value too, or the default will no longer be among the voices on offer.
 */
export const DEFAULT_SCENARIO_DIALOGUE_VOICE = 'Tina';

/**
 * Built once, while the module loads, by a function declared further down. That works because
 * function declarations are hoisted; as a `const` arrow function, `describeVoice` would not be
 * initialized yet and loading would throw. Identify an entry by `voice`, since the Chinese names
 * can repeat: 海娜 stands for both Griet and Sigga. Some voices contain a blank or an accented
 * letter, as in "Liora Mira" and "Eliška", so they must be kept exactly as written.
 */
export const SCENARIO_DIALOGUE_VOICE_OPTIONS: ScenarioDialogueVoiceOption[] = [
  describeVoice('Tina', '甜甜', '我的声音像温热的奶茶，甜甜的、暖暖的，但解决问题可一点都不含糊哦！'),
  describeVoice('Cindy', '欣悦', '语气轻快，像刚下课的同桌，有说不完的新鲜事。'),
  describeVoice('Liora Mira', '柳若', '声音清澈柔和，适合慢慢聊、细细听。'),
  describeVoice('Sunnybobi', '阳波', '阳光开朗，一开口就让人想跟着笑。'),
  describeVoice('Raymond', '瑞明', '沉稳大方，像一位耐心的前辈。'),
  describeVoice('Ethan', '伊森', '明朗有活力，吐字干净利落。'),
  describeVoice('Theo Calm', '静泽', '平和舒缓，再紧张的对话也能慢下来。'),
  describeVoice('Serena', '思蕊', '温柔知性，句句都照顾你的节奏。'),
  describeVoice('Harvey', '浩维', '低沉醇厚，像深夜电台里的老朋友。'),
  describeVoice('Maia', '麦娅', '知性从容，讲解清楚又不急不躁。'),
  describeVoice('Evan', '奕帆', '爽朗的大学生声线，聊什么都有兴致。'),
  describeVoice('Qiao', '小乔', '俏皮灵动，偶尔和你开个小玩笑。'),
  describeVoice('Momo', '茉茉', '软糯可爱，给练习添一点甜味。'),
  describeVoice('Wil', '威尔', '干脆自信，适合节奏明快的对话。'),
  describeVoice('Angel', '台普 - 安琪', '带着温软的台湾腔，说话亲切又客气。'),
  describeVoice('Li Cassian', '旁白 - 黎川', '字字沉着，像纪录片里的讲述人。'),
  describeVoice('Mia', '助教 - 米娅', '细心周到，像课后答疑的年轻老师。'),
  describeVoice('Joyner', '主播 - 乔纳', '热情爽快，像周末节目里的主持人。'),
  describeVoice('Gold', '金沐', '嗓音明亮有力，存在感十足。'),
  describeVoice('Katerina', '卡捷琳娜', '成熟优雅，语调起伏分明。'),
  describeVoice('Ryan', '瑞恩', '富有表现力，说话像在讲故事。'),
  describeVoice('Jennifer', '珍妮', '标准清晰，是一听就懂的播音声线。'),
  describeVoice('Aiden', '艾登', '随和亲切，像一起做饭的室友。'),
  describeVoice('Mione', '米昂', '聪慧利落，条理分明。'),
  describeVoice('Sohee', '素熙', '温暖细腻，情绪表达丰富。'),
  describeVoice('Lenn', '莱恩', '理性克制，偶尔冒出一句冷幽默。'),
  describeVoice('Ono Anna', '小野杏', '活泼机灵，像青梅竹马的玩伴。'),
  describeVoice('Sonrisa', '颂妮', '热情外放，声音里总带着笑意。'),
  describeVoice('Bodega', '博戴', '豪爽开朗，像街角小店的老板。'),
  describeVoice('Emilien', '埃米', '温文尔雅，尾音带一点浪漫。'),
  describeVoice('Andre', '安德烈', '磁性自然，稳重而不严肃。'),
  describeVoice('Radio Gol', '高乐', '激情澎湃，像球赛最后一分钟的解说。'),
  describeVoice('Alek', '阿列克', '外冷内热，话不多却很可靠。'),
  describeVoice('Rizky', '瑞奇', '年轻爽利，语速轻快。'),
  describeVoice('Roya', '若雅', '柔美端庄，娓娓道来。'),
  describeVoice('Arda', '阿达', '清亮直率，不绕弯子。'),
  describeVoice('Hana', '花奈', '轻柔干净，像清晨的风。'),
  describeVoice('Dolce', '多奇', '慵懒随性，让人放松下来。'),
  describeVoice('Jakub', '雅各', '认真又有趣，喜欢刨根问底。'),
  describeVoice('Griet', '海娜', '亲切朴实，像隔壁的大姐姐。'),
  describeVoice('Eliška', '艾莉', '清脆明快，每个音节都听得清。'),
  describeVoice('Marina', '玛琳', '温婉大气，适合认真的长谈。'),
  describeVoice('Siiri', '希丽', '安静清冷，说话简洁有分寸。'),
  describeVoice('Ingrid', '英格丽', '成熟笃定，给人满满的安全感。'),
  describeVoice('Sigga', '海娜', '爽朗自在，带一点北方的清凉。'),
  describeVoice('Bea', '贝雅', '乐观热心，总能找到话题。'),
  describeVoice('Chloe', '可洛伊', '时髦灵巧，聊起日常格外生动。'),
];

/**
 * Puts the identifier behind the Chinese name, so '甜甜' and 'Tina' give the display name "甜甜 Tina".
 * Because of this, two voices that share a Chinese name still look different in a list.
 */
function describeVoice(voice: string, name: string, description: string): ScenarioDialogueVoiceOption {
  return { voice, displayName: `${name} ${voice}`, description };
}
