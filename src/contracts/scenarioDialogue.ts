/**
 * Supplies the built-in data for practice dialogues: the languages on offer, a free conversation
 * and a set of situations. Each mode pairs a Russian opening line with Chinese instructions for
 * the partner, and the two must fit, since the opening already takes the first step of the scene.
 */
export type ScenarioDialogueLanguageOption = { code: string; label: string; nativeLabel: string };

/**
 * Also the code of the only option below, so the default is in the list.
 */
export const DEFAULT_SCENARIO_DIALOGUE_LANGUAGE = 'ru';
export const SCENARIO_DIALOGUE_LANGUAGE_OPTIONS: ScenarioDialogueLanguageOption[] = [
  { code: DEFAULT_SCENARIO_DIALOGUE_LANGUAGE, label: '俄语', nativeLabel: 'Русский' },
];

/** An opening line, and a partner who leads through the steps of a situation. */
export type ScenarioDialogueMode = {
  id: string;
  name: string;
  summary: string;
  initialAssistantText: string;
  systemPrompt: string;
  enabled: boolean;
  sortOrder: number;
};

/** Stands in the place of a scenario for a conversation without one. */
export const FREE_SCENARIO_DIALOGUE_MODE_ID = 'free_dialogue';
/**
 * Kept out of the default scenarios, so code that lists those has to add it itself; its sort order
 * of 0 puts it before them.
 */
export const FREE_SCENARIO_DIALOGUE_MODE: ScenarioDialogueMode = {
  id: FREE_SCENARIO_DIALOGUE_MODE_ID,
  name: '自由对话',
  summary: '不设定场景，围绕用户话题自然交流',
  initialAssistantText: 'Привет! О чём ты хочешь поговорить сегодня?',
  systemPrompt:
    '自由对话：你是一位友好的俄语聊天伙伴，没有固定的地点、身份和目标。请顺着用户的话题自然交流，并用简短的追问让对话继续下去。',
  enabled: true,
  sortOrder: 0,
};

/**
 * Sort orders rise from 10 to 40 in steps of ten, in array order, so a new scenario can take 15
 * without renumbering the others.
 */
export const DEFAULT_SCENARIO_DIALOGUE_MODES: ScenarioDialogueMode[] = [
  {
    id: 'coffee',
    name: '购买咖啡',
    summary: '点单、杯型、糖和付款',
    initialAssistantText: 'Здравствуйте! Что вы хотите заказать?',
    systemPrompt:
      '场景：购买咖啡。你是咖啡馆店员，请依次引导用户完成点单、选择杯型、确认是否加糖，最后付款取餐。',
    enabled: true,
    sortOrder: 10,
  },
  {
    id: 'boarding',
    name: '登机',
    summary: '证件、登机口和行李',
    initialAssistantText: 'Добрый день! Покажите, пожалуйста, паспорт и посадочный талон.',
    systemPrompt:
      '场景：登机。你是机场工作人员，请依次与用户核对证件和登机牌、说明登机口和登机时间，并询问行李情况。',
    enabled: true,
    sortOrder: 20,
  },
  {
    id: 'train_ticket',
    name: '火车检票',
    summary: '车票、车次、座位和站台',
    initialAssistantText: 'Здравствуйте! Ваш билет, пожалуйста. Каким поездом вы едете?',
    systemPrompt:
      '场景：火车检票。你是列车员或车站工作人员，请依次与用户核对车票和车次、确认座位，并告诉用户该去哪个站台。',
    enabled: true,
    sortOrder: 30,
  },
  {
    id: 'daily_chat',
    name: '日常交流',
    summary: '问候、近况和简单安排',
    initialAssistantText: 'Привет! Как дела? Что интересного было сегодня?',
    systemPrompt:
      '场景：日常交流。你是用户的俄罗斯朋友，请从问候和近况聊起，再谈谈爱好，最后一起做一个简单的安排。',
    enabled: true,
    sortOrder: 40,
  },
];
