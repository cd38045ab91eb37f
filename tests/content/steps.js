// Names what a screen or an offer does in the wrong step, or leaves out of it: it would work the first time, or never.
import { matches, placeOf, sources, within } from './content.js';

const found = [], game = within('client').filter(({ file }) => !file.startsWith('client/devtools'));
const screens = game.filter(({ file }) => /^client\/(features|hud|kits)/.test(file));

// Functions of classes, by their names, with what stands in them.
const stepsIn = (all, name) => {
  const step = new RegExp(`^( *)void (?:\\w+::)?${name}\\([^;{}]*\\)(?: override)? \\{(?:([^\\n]*)\\}$|([^]*?)\\n\\1\\})`, 'gm');
  return [...matches(all, step)].map(({ 0: head, 2: line, 3: lines, ...where }) => ({ ...where, head, body: line ?? lines }));
};

// ---- steps of a screen

const listens = /(?<![.>\w])Listen(<\w+>)?\(/;
for (const { place, head, body } of stepsIn(game, 'Init')) {
  if (listens.test(body))
    found.push(`${place}: what Init listens to ends when the screen opens again: Listen stands in Register`);
  if (/\bInit\(\) override/.test(head) && /^ {2,4}Set(?!Btn)\w+\([^;]*\b(GetProp\w+|::(Of|Find|Has)|CountOf)\((player|MainPlayer|")/m.test(body))
    found.push(`${place}: what Init shows of the player is old when the screen opens again: OnStart shows it`);
}
for (const { place, body } of stepsIn(game, '(?:On(?!Create)|Show|Refresh|Update|Fill|Register)\\w*'))
  if (/\bSet(TabButton\(|(Btn(Click|Select)|Button)\([^;]*?\{\w+(\.get\(\))?, \[)/.test(body))
    found.push(`${place}: listeners of a button add up, so a tap does this as often as it was called: SetBtnClick stands in Init, and rows.At(button) tells the row`);
for (const { place, body } of stepsIn(game, 'OnCloseEvent'))
  if (!/Close|Destroy|Leave/.test(body))
    found.push(`${place}: nothing closes this screen: OnCloseEvent calls that of its base`);
for (const { place, body } of stepsIn(game, 'OnUpdate'))
  if (/\bSend\(/.test(body) && !/\b(if|return|while|for)\b|\?/.test(body))
    found.push(`${place}: this asks the server in every frame`);
for (const { place } of matches(screens, /\b(player|MainPlayer\(\))(\)\.(Put|Add|Set|Remove\w*|Clear)|->SetProp\w*)\(/g))
  found.push(`${place}: the server alone changes what the player has, and knows nothing of this: Send a command`);

// ---- rows, whose cells are used again

for (const { place, file, text, index, head, body } of stepsIn(game, '\\w+')) {
  if (!/LoopViewPoolCell/.test(head.split('{')[0])) continue;
  if (listens.test(body))
    found.push(`${place}: this listens once more whenever a row is shown: Listen stands in Register`);
  if (/LoopViewPoolCell[^,]*,[^,]*,[^,]*int index\)/.test(head.split('{')[0]))
    for (const [, record] of body.matchAll(/\b(\w+)::Of\([\w()]+\)\[index\]/g))
      found.push(`${place}: the rows of ${record} may stand in another order than those of this list: ${record}::Find`);
  for (const [call, end] of body.matchAll(/\bShowTimeLeft\([^;,]+, ([a-z][\w.>-]*\w)\b[,)][^;]*/g)) {
    if (body.replace(call, '').includes('GetServerTime()') && !call.includes('onOver'))
      found.push(`${place}: what else this row says of ${end} stays as it is when that is over: .onOver shows the rows again`);
  }
  const indent = `\\n${/^ */.exec(head)[0]}`; // what one of its statements says under a condition, with its else
  const parts = new RegExp(`${indent}  if \\((?!auto|const)(.*?)\\) .*(?:${indent}(?:   |  \\}|  else).*)*`, 'g');
  for (const { index: from, 0: part, 1: condition } of `\n${body}`.matchAll(parts))
    for (const [, widget] of part.matchAll(/\bSet(?:Text|Active|Photo|Grey)\(\w+\.(\w+),/g))
      if (text.match(new RegExp(`\\.${widget}\\b`, 'g')).length == 1 && !body.includes(`, ${condition});`))
        found.push(`${placeOf(file, text, index + head.indexOf(body) + from)}: cells are used again, and ${widget} stays as another row had it: an else says what this one has`);
}

// ---- answers

for (const { place } of matches(within('sandbox/answers'), /\bif \((?:[^;]* )?!Pay\w*\([^;]*\) (?:p|player)\.Error\(/g))
  found.push(`${place}: this goes on after it has refused: return p.Error(...)`);
const answers = within('sandbox/answers');
const isTaken = record => `once an earlier row of ${record} has gone, this number is taken`;
for (const { place, 0: answer } of matches(answers, /^  On<\w+>\(\[\]\(Player& p[^]*?^  \}\);/gm)) {
  const [before] = /\n    (?:Give|Reward)\(p, [^;]*;[^]*?\n    if \([^;{]*\) (?:return )?p\.(?:Notice|Error)\(/.exec(answer) ?? [];
  if (before) found.push(`${place}: who is refused here has got something already: what refuses him stands before Give and Reward`);
}
for (const { place, 1: record } of matches(answers, /\.Put\(\{[^;]*\b(\w+)::Of\(\w+\)\.Count\(\) \+ 1\b/g))
  found.push(`${place}: ${isTaken(record)}`);
for (const { place, text, index, 1: count, 2: record, 3: more = '' } of matches(answers, /\bint (\w+) = (\w+)::Of\(\w+\)\.Count\(\)( \+ 1)?;/g)) {
  const [rest] = text.slice(index).split(/\n(?:  )?\}/); // of the function
  if (new RegExp(`\\.Put\\(\\{\\.\\w+ = ${count}${more ? '' : ' \\+ 1'}\\b`).test(rest)) found.push(`${place}: ${isTaken(record)}`);
}

for (const { place, text, 1: look } of matches(answers, /\bLookAgain\(p, [^;]*, (\w+)\);/g))
  if (text.includes(`void ${look}(Player& p)`) &&
      ![...text.matchAll(/\bWhen\(SceneEntered, (?:\w+\)|[^]*?\n  \}\))/g)].some(([step]) => new RegExp(`\\b${look}\\b`).test(step)))
    found.push(`${place}: a server that starts anew has forgotten this: When(SceneEntered, ${look}) looks, too`);
const byKey = new Set([...matches(answers, /\b(\w+)::Of\(\w+\)\.Put\(/g)].map(({ 1: record }) => record));
for (const { place, 1: record } of matches([...answers, ...game], /\b(\w+)::Of\([^;]*?\)\[[^\]]* - 1\]/g))
  if (byKey.has(record)) found.push(`${place}: the rows of ${record} stand in the order in which they came: ${record}::Find`);

// ---- chance

for (const { place } of matches(within('sandbox'), /\bRoll\([^;]*\bsize\(\)\)*(?!\)* - 1)(?!\))/g))
  found.push(`${place}: the last number that Roll gives lies behind the end of this list: OneOf(list) takes one of them`);

// ---- offers beside the fight buttons

for (const { place, 1: name, 2: body } of matches(game, /^class (\w+) : public OfferKind \{([^]*?)^\};/gm)) {
  const [, follow = ''] = /\bvoid Follow\(\) override \{([^]*?)\n?(?:  )?\}(?=\n)/.exec(body) ?? [];
  const [, record, property] = /^\s*changes_\.Listen(?:<(\w+)>)?\(MainPlayer\(\)(?:, "(\w+)")?(?:[^;]|;(?=[^{}]*\}))*;\s*$/.exec(follow) ?? [];
  const says = expression => expression.test(body);
  const followed = [...body.matchAll(/\bFollow(?:Property\("(\w+)"|Record<(\w+)>)/g)].map(([, one, other]) => one ?? other);
  const isAbout = what => body.split(new RegExp(`\\b${what}\\b`)).length > 2;
  const speaks = says(/\bGetProp\w*\("|\b\w+::(Of|Find|Has)\(/); // or a function elsewhere does
  const forgotten = speaks && followed.find(what => !isAbout(what));
  const mistakes = {
    [`nobody adds a ${name}: Add() in Follow does`]: !says(/\b(Add(Another)?|Follow(Property|Record<\w+>))\(/),
    [`${name} hears of no change: changes_.Listen(...) in Follow does`]: !says(/\b(Listen(<\w+>)?|Follow(Property|Record<\w+>)|OnUpdate|OPERATION)\(/),
    [`a ${name} isn't there when he comes back to the game, since nothing changes then: ${record ? `FollowRecord<${record}>()` : `FollowProperty("${property}")`} looks at first, too`]: record ?? property,
    [`a ${name} that he has declined comes again when ${forgotten} changes, and nothing else here speaks of that: it follows what it is about`]: forgotten,
    [`a ${name} looks at the first row alone, and a later one may be due: for (const ... : ...::Of(MainPlayer()))`]: says(/::Of\([^;]*?\)\)?\[0\]|\bfor \([^;{}]*\)\s*\{?\s*return (?!true)/),
    [`nobody removes a ${name}: IsStillMeant says until when it is meant`]: says(/\bIsStillMeant\([^{]*\{ return true; \}/) && !says(/\bRemove\(/),
    [`a ${name} is added with a number, and removed without: Remove(...) takes the same`]: says(/\bAdd\(\w/) && !says(/\bAdd\(\)/) && says(/\bRemove\(\)/),
    [`a ${name} comes before the potions that he needs in a fight: Urgency::Waits`]: says(/\bUrgency::(Health|Energy)\b/) && !says(/Potion/),
    [`nothing happens at a tap on the button of a ${name}: Accept does it`]: says(/\bAccept\([^{]*\{\s*\}/),
  };
  for (const [mistake, isMade] of Object.entries(mistakes)) if (isMade) found.push(`${place}: ${mistake}`);
}

// ---- times of the server

for (const { place, 1: time } of matches(screens, /\bDateTime\((\w+(?:\.|->)\w+)\)/g))
  found.push(`${place}: the server's days begin at another hour: ServerTimeManager::ConvertLongToDateTime(${time})`);

// ---- what is shown once and never hidden again, though its screen stays as it is; shares of two whole numbers

for (const { place, text, 1: condition, 2: call, 3: name } of matches(within('client/features'), /\bif \(([^;{}]*)\) (SetActive|SetGrey)\(([\w.>-]+), true\);/g))
  if (text.split(`${call}(${name},`).length == 2 && !new RegExp(`\\bShowCost\\([^;]*${name}\\b`).test(text))
    found.push(`${place}: this stays so from then on: ${call}(${name}, ${condition})`);
for (const { place, text, 1: share } of matches(within('client/features'), /\bSetSlider\([^;,]*, ([\w.>()"-]+ \/ [\w.>()-]+)\);/g)) {
  const isReal = name => new RegExp(`\\b(float|double|auto)\\b[^;()]*\\b${name}\\b`).test(text);
  if (!/float|double|\.\d|Real|Float|Seconds/.test(share) && !share.match(/[a-z_]\w*/gi).some(isReal))
    found.push(`${place}: whole numbers give 0 or 1: float(...) / ...`);
}

// ---- as something changes: lists that lose what was chosen; texts that are filled then, and not as the screen opens

const timesIn = (text, word) => text.match(new RegExp(`\\b${word}\\b`, 'g'))?.length ?? 0;
const followed = /\bListen(?:<(\w+)>\(\w+(?:\(\))?,|\(\w+(?:\(\))?, "(\w+)",) (?:\{this, &\w+::(\w+)\}|\{this, \[[^]*?\}\})\);/g;
for (const { file, text, body } of stepsIn(screens, 'Register'))
  for (const [call, record, property, method] of body.matchAll(followed)) {
    const place = placeOf(file, text, text.indexOf(call)), what = record ?? property;
    const steps = method ? stepsIn([{ file, text }], method) : [{ head: '', body: call }];
    const [, list] = /\b(\w+)\.Open\((?:[^(),]|\([^()]*\))*\)/.exec(steps.map(({ body }) => body).join('')) ?? [];
    if (new RegExp(`\\bChosenRows<[^;]*> ${list};`).test(text))
      found.push(`${place}: ${list} stands at its top again, and its first row is chosen, whenever ${what} changes: ${list}.Show(...), for Open`);
    if (method && timesIn(text, method) != 2) continue; // somebody else calls it, too
    const own = steps.filter(({ head }) => !head.includes(' override ')).map(({ body }) => body).join('');
    for (const [, name] of own.matchAll(/\bSetText(?:Format)?\(ui\.(\w+),/g))
      if (timesIn(text, name) == timesIn(own, name) + timesIn(text, `WIDGET\\(Text, ${name}`))
        found.push(`${place}: ${name} says nothing of ${what} until that changes: OnStart shows it, too`);
  }

// ---- texts, pictures and lists that a class looks for, and never fills

const uses = new Map(); // of each word, in all sources
for (const { text } of sources) for (const word of text.match(/\w+/g) ?? []) uses.set(word, (uses.get(word) ?? 0) + 1);
for (const { place, file, text, 1: name } of matches(game, /\bWIDGET\((?:Text|SImage|LoopVerticalScrollView), (\w+)/g))
  if (!/^client\/(base|ui\/manifest)/.test(file) && (file.endsWith('.h') ? uses.get(name) : timesIn(text, name)) == 1)
    found.push(`${place}: nobody fills ${name}`);

for (const line of found) console.error(line);
process.exit(found.length || !sources.length ? 1 : 0);
