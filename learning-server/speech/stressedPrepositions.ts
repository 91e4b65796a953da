/** «За́ город»: the preposition has the stress, and the noun none. So both are spoken as one word. */
const STRESSED_PREPOSITION = '(?:за́|на́|по́|до́|со́|бе́з|и́з|о́т|о́б|по́д)';

/** Such a preposition at the end of a text. */
export const AFTER_STRESSED_PREPOSITION = new RegExp(`(?<![а-яё\\u0301-])${STRESSED_PREPOSITION} $`, 'i');

/** A word together with such a preposition. A word with a mark of its own has its stress. */
export const WITH_STRESSED_PREPOSITION = `(?<![а-яё\\u0301-])${STRESSED_PREPOSITION} (?=[а-яё]+(?![а-яё\\u0301-]))`;

/** Phrases that are always said so, and what must stand beside others. */
const PHRASES = [
  'за (город|городом|ночь|руку|руки)',
  'на ночь',
  'под (вечер|руку|ноги)',
  'из (дому|лесу|виду)',
  'без (вести|толку)',
  'от роду',
  '(?<=час )от часу',
  '(?<=рука )об руку',
  'со смеху',
  '(?<=снег )на голову',
  '(?<=лапшу )на уши',
  '(?<=вод(ить|ит|ил|ила|или|ишь|ят)( \\S+)? )за нос',
  '(?<=с глазу )на глаз',
  '(?<=(задан\\S+|задал\\S*) )на дом',
  '(?<=(устал|испугал|напугал|надоел)\\S* )до смерти',
  'до смерти(?= (устал|испуг|напуг|надоел|бо[юя]|рад|хо[тч]))',
];
const PHRASE = new RegExp(`(?<![а-яё\\u0301-])(${PHRASES.join('|')})(?![а-яё\\u0301-])`, 'gi');

export function markPrepositions(text: string): string {
  return text.replace(PHRASE, (phrase) => phrase.replace(/[аеиоу]/i, (vowel) => `${vowel}\u0301`));
}
