// Names prices that a button shows and nobody takes, or the other way round; and what an answer gives or takes otherwise
// than it is meant: for whoever asks, as much as he says, or where there is no room.
import { matches, sources, wholeFrom, within } from './content.js';

// An answer takes it itself, by a function of its file, or by one that others offer.
const takes = /\b(?:Pay\w*|Take)\(|\bAdd\("\w+Coin", -/;
const functions = new Map(), offered = new Set(), answers = new Map();
for (const { file, text, index, 0: head, 1: name } of matches(within('sandbox/answers'), /^(?! )[\w:<>&*, ]+?\b(\w+)\([^;{}]*\)[^;{}()]*\{/gm)) {
  const body = wholeFrom(text, index + head.length - 1);
  functions.set(`${file} ${name}`, body);
  if (takes.test(body) && !head.startsWith('static')) offered.add(name);
}
for (const { place, file, text, index, 1: command } of matches(within('sandbox/answers'), /\bOn<(\w+)>(?=\()/g))
  answers.set(command, { command, place, file, code: wholeFrom(text, index) });
const isPaid = (file, code, known = new Set()) => {
  const isTaker = name => offered.has(name) || isPaid(file, functions.get(`${file} ${name}`) ?? '', known);
  return takes.test(code) || (code.match(/\b[A-Z]\w+/g) ?? []).some(name => !known.has(name) && known.add(name) && isTaker(name));
};

// What a tap does: in place, or in a method of the same file.
const doneBy = (text, call) => {
  const method = /&\w+::(\w+)/.exec(call)?.[1];
  const start = method && !call.includes('Send(') ? text.search(new RegExp(`\\bvoid (\\w+::)?${method}\\([^;{}]*\\)[^;{}]*\\{`)) : -1;
  return start < 0 ? call : wholeFrom(text, text.indexOf('{', start));
};
const answersTo = code => [...code.matchAll(/\bSend\((\w+)/g)].flatMap(([, command]) => answers.get(command) ?? []);

// ---- a price that nobody is shown

const found = [], isPriced = ({ code }) => /\bPay\(/.test(code);
for (const { place, text, index } of matches(within('client'), /\bSetBtnClick\(/g)) {
  const call = wholeFrom(text, index), button = /\(([^,]*),/.exec(call)?.[1].replace(/\W/g, '.');
  const does = doneBy(text, call), asksFirst = /\b(AskFor|Ask\w*|CommonMessage|IsWithinReach)\(/;
  if (asksFirst.test(call + does) || new RegExp(`(PricedAt|SpendOnClick|ShowCost)\\([^;]*${button}`).test(text))
    continue;
  for (const answer of answersTo(does).filter(isPriced))
    found.push(`${place}: ${answer.command} takes a price, at ${answer.place}, and its button shows none: SpendOnClick does, for SetBtnClick`);
}
for (const { place, 0: offer } of matches(within('client'), /^class \w+ : public OfferKind \{[^]*?^\};/gm))
  if (!/price|cost|GoldInWords/i.test(offer))
    for (const answer of answersTo(offer).filter(isPriced))
      found.push(`${place}: ${answer.command} takes a price, at ${answer.place}, and the card of this offer names none`);

// ---- a price that nobody takes

let count = 0;
for (const { place, text, index } of matches(within('client'), /\bSpendOnClick\(/g))
  for (const answer of answersTo(doneBy(text, wholeFrom(text, index)))) {
    ++count;
    if (!isPaid(answer.file, answer.code))
      found.push(`${answer.place}: ${answer.command} takes nothing, and its button names a price, at ${place}: if (!Pay(p, ...)) return p.Error(NotPossibleNow);`);
  }

// ---- one text for the prices of several buttons: it shows the last one

const shared = /^( *)SpendOnClick\(([^,]+), ([a-z][\w.]*),(?=.*\n(?:\1.*\n)*?\1SpendOnClick\((?!\2,)[^,]+, \3,)/gm;
for (const { place, 2: button, 3: price } of matches(sources, shared))
  found.push(`${place}: ${price} shows what another button costs, and not ${button}: each has a text of its own`);

// ---- amounts that the client says, who may say anything

const fromClient = [
  [/\b(?:Pay|PayAtOnce|Give|Reward)\(\w+, [^;]*?\{[^{},]+, wish\.(\w+)\}/g, () => 'the server reads the amount in a table'],
  [/[*/%] (?:int64_t\()?wish\.(\w+)|\bwish\.(\w+) \*|< wish\.(\w+); /g, value => `as a HowMany, ${value} is never below 1, and a price times it never too large`],
];
for (const [expression, advice] of fromClient)
  for (const { place, text, index, ...named } of matches(within('sandbox/answers'), expression)) {
    const value = named[1] ?? named[2] ?? named[3], command = text.slice(0, index).match(/.*\bOn<(\w+)>/s)?.[1];
    const isCount = sources.some(({ text }) => new RegExp(`struct ${command} \\{[^}]*\\bHowMany [^;]*\\b${value}\\b`).test(text));
    const isOneOf = new RegExp(`wish\\.${value} != \\d`).test(answers.get(command)?.code ?? '');
    if (!isCount && !isOneOf) found.push(`${place}: a client may say any ${value}: ${advice(value)}`);
  }

// ---- what anybody may take, as often as he asks: its answer gives something, and does nothing else

const changesNothing = /^(On|Reward|Give|Error|Notice|Inform|Send|Int|Text|Long|Real|Find\w*|Has|Of|Count|Get\w*|Player|Format|SystemValue|ParseInt)$/;
for (const { command, place, code } of answers.values()) {
  const calls = [...code.matchAll(/\b([A-Z]\w*)(?:<[\w:]*>)?\(/g)].map(([, name]) => name);
  if (/\b(Reward|Give)\(/.test(code) && calls.every(name => changesNothing.test(name)) && !/\bState<|\+\+|--/.test(code))
    found.push(`${place}: ${command} gives this as often as a client asks: Pay, ++Today(p, ...), or a row or property that changes with it`);
}

for (const { place, 1: count } of matches(within('sandbox/answers'), /\bif \([^;{}]*?([\w.:()]*\bCount\(\)) >=? [^;{}]*\) (?:return )?(?:Reward|Give)\(/g))
  found.push(`${place}: ${count} stays so, and this comes again each time: ==`);

for (const { command, place, file, code } of answers.values())
  for (const [before, what] of code.matchAll(/[^]*?\+\+Today\(p, ("[^"]+")\)/g)) {
    const asks = new RegExp(`(?<!\\+\\+)\\bToday\\(\\w+, ${what}\\)`);
    if (!asks.test(code) && !(before.match(/\b[A-Z]\w+/g) ?? []).some(name => asks.test(functions.get(`${file} ${name}`) ?? '')))
      found.push(`${place}: ${command} counts, and doesn't ask how many he has had today: if (Today(p, ${what}) >= 1) return p.Notice(...)`);
  }

// ---- a thing that is taken by its number where a place in a bag is meant: nothing goes

for (const { place, text, 1: value } of matches(within('sandbox/answers'), /\bBag\(\w*\)\.(?:Take|At|Remove)\(([\w>-]+)/g))
  if (/^\d{5,}$|->\w*(Item|Thing)\w*$/.test(value) || new RegExp(`\\b${value} = \\d{5,}`).test(text))
    found.push(`${place}: ${value} is a thing, and this takes a place in the bag: Pay(p, {{${value}, 1}})`);

// ---- a currency by its number, which is that of no thing: nobody has it

for (const { place, 1: number } of matches(sources, /\b(?:Pay|CanPay|PayAtOnce|SpendOnClick|ShowCost|AskFor)\([^;]*?\{(\d{1,3}), /g))
  found.push(`${place}: there is no thing ${number}; a currency goes by its name: {Silver, 100}`);

// ---- a thing that is put into the bag, whether there is room or not

for (const { place, 1: thing } of matches(within('sandbox/answers'), /^ *(?:(?:if|for) \(.*\) |else )?p\.Bag\(\)\.Put\(([^,{}]+?)(?:, \w+)?\);/gm))
  found.push(`${place}: a full bag loses this: Give(p, {{${thing}, 1}}), or Reward`);

for (const line of found) console.error(line);
process.exit(found.length || !count ? 1 : 0);
