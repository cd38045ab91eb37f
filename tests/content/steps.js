// Names what a screen or an offer does in the wrong step, or leaves out of it: it would work the first time, or never.
import { matches, placeOf, sources, within } from './content.js';

const found = [], listens = /(?<![.>\w])Listen(<\w+>)?\(/;
// Of a class: what stands in one of its functions, to its closing bracket.
const stepsOf = (text, name) => [...text.matchAll(new RegExp(`^( *)void (?:\\w+::)?${name}\\([^;{}]*\\)(?: override)? \\{(?:([^\\n]*)\\}$|([^]*?)\\n\\1\\})`, 'gm'))].map(({ index, 0: head, 2: line, 3: lines }) => ({ index, head, body: line ?? lines }));

for (const { file, text } of sources.filter(({ file }) => /^client\/(?!devtools)/.test(file))) {
  const tell = (index, what) => found.push(`${placeOf(file, text, index)}: ${what}`);
  for (const { index, body } of stepsOf(text, 'Init'))
    if (listens.test(body)) tell(index, 'what Init listens to ends when the screen opens again: Listen stands in Register');
  for (const { index, head, body } of stepsOf(text, '\\w+').filter(({ head }) => /LoopViewPoolCell/.test(head.split('{')[0]))) {
    if (listens.test(body)) tell(index, 'this listens once more whenever a row is shown: Listen stands in Register');
    const indent = `\\n${/^ */.exec(head)[0]}`; // what one of its statements says under a condition, with its else
    for (const { index: from, 0: part, 1: condition } of `\n${body}`.matchAll(new RegExp(`${indent}  if \\((?!auto|const)(.*?)\\) .*(?:${indent}(?:   |  \\}|  else).*)*`, 'g')))
      for (const [, widget] of part.matchAll(/\bSet(?:Text|Active|Photo|Grey)\(\w+\.(\w+),/g))
        if (text.match(new RegExp(`\\.${widget}\\b`, 'g')).length == 1 && !body.includes(`, ${condition});`))
          tell(index + head.indexOf(body) + from, `cells are used again, and ${widget} stays as another row had it: an else says what this one has`);
  }
  for (const { index, body } of stepsOf(text, '(?:On(?!Create)|Show|Refresh|Update|Fill|Register)\\w*'))
    if (/\bSet(TabButton\(|(Btn(Click|Select)|Button)\([^;]*?\{\w+(\.get\(\))?, \[)/.test(body)) tell(index, 'listeners of a button add up, so a tap does this as often as it was called: SetBtnClick stands in Init, and rows.At(button) tells the row');
  for (const { index, body } of stepsOf(text, 'OnCloseEvent'))
    if (!/Close|Destroy|Leave/.test(body)) tell(index, 'nothing closes this screen: OnCloseEvent calls that of its base');
  for (const { index, body } of stepsOf(text, 'OnUpdate'))
    if (/\bSend\(/.test(body) && !/\b(if|return|while|for)\b|\?/.test(body)) tell(index, 'this asks the server in every frame');
  if (/^client\/(features|hud|kits)/.test(file))
    for (const { index } of text.matchAll(/\b(player|MainPlayer\(\))(\)\.(Put|Add|Set|Remove\w*|Clear)|->SetProp\w*)\(/g)) tell(index, 'the server alone changes what the player has, and knows nothing of this: Send a command');
  for (const { index, 1: name, 2: body } of text.matchAll(/^class (\w+) : public OfferKind \{([^]*?)^\};/gm)) {
    if (!/\b(Add(Another)?|FollowProperty)\(/.test(body)) tell(index, `nobody adds a ${name}: Add() in Follow does`);
    if (!/\b(Listen|FollowProperty|OnUpdate|OPERATION)\(/.test(body)) tell(index, `${name} hears of no change: changes_.Listen(...) in Follow does`);
    const [, property] = /\bvoid Follow\(\) override \{\s*changes_\.Listen\(MainPlayer\(\), "(\w+)",[^;]*\bAdd\([^)]*\);[^;]*\);\s*\}/.exec(body) ?? [];
    if (property) tell(index, `a ${name} isn't there when he comes back to the game, since nothing changes then: FollowProperty("${property}") looks at first, too`);
    if (/\bIsStillMeant\([^{]*\{ return true; \}/.test(body) && !/\bRemove\(/.test(body)) tell(index, `nobody removes a ${name}: IsStillMeant says until when it is meant`);
    if (/\bAdd\(\w/.test(body) && !/\bAdd\(\)/.test(body) && /\bRemove\(\)/.test(body)) tell(index, `a ${name} is added with a number, and removed without: Remove(...) takes the same`);
    if (/\bAccept\([^{]*\{\s*\}/.test(body)) tell(index, `nothing happens at a tap on the button of a ${name}: Accept does it`);
  }
}

// ---- what is shown once and never hidden again, though its screen stays as it is; shares of two whole numbers

for (const { place, text, 1: condition, 2: name } of matches(within('client/features'), /\bif \(([^;{}]*)\) SetActive\(([\w.>-]+), true\);/g))
  if (text.split(`SetActive(${name},`).length == 2) found.push(`${place}: this is seen from then on: SetActive(${name}, ${condition})`);
for (const { place, text, 1: share } of matches(within('client/features'), /\bSetSlider\([^;,]*, ([\w.>()"-]+ \/ [\w.>()-]+)\);/g)) {
  const isReal = name => new RegExp(`\\b(float|double|auto)\\b[^;()]*\\b${name}\\b`).test(text);
  if (!/float|double|\.\d|Real|Float|Seconds/.test(share) && !share.match(/[a-z_]\w*/gi).some(isReal)) found.push(`${place}: whole numbers give 0 or 1: float(...) / ...`);
}

// ---- as something changes: lists that lose what was chosen; texts that are filled then, and not as the screen opens

const timesIn = (text, word) => text.match(new RegExp(`\\b${word}\\b`, 'g'))?.length ?? 0;
for (const { file, text } of sources.filter(({ file }) => /^client\/(features|hud|kits)/.test(file)))
  for (const { body } of stepsOf(text, 'Register'))
    for (const [call, record, property, method] of body.matchAll(/\bListen(?:<(\w+)>\(\w+(?:\(\))?,|\(\w+(?:\(\))?, "(\w+)",) (?:\{this, &\w+::(\w+)\}|\{this, \[[^]*?\}\})\);/g)) {
      const [, list] = /\b(\w+)\.Open\((?:[^(),]|\([^()]*\))*\)/.exec(method ? stepsOf(text, method).map(({ body }) => body).join('') : call) ?? [];
      if (new RegExp(`\\bChosenRows<[^;]*> ${list};`).test(text)) found.push(`${placeOf(file, text, text.indexOf(call))}: ${list} stands at its top again, and its first row is chosen, whenever ${record ?? property} changes: ${list}.Show(...), for Open`);
      const step = !method ? call : timesIn(text, method) == 2 ? stepsOf(text, method).filter(({ head }) => !head.includes(' override ')).map(({ body }) => body).join('') : '';
      for (const [, name] of step.matchAll(/\bSetText(?:Format)?\(ui\.(\w+),/g))
        if (timesIn(text, name) == timesIn(step, name) + timesIn(text, `WIDGET\\(Text, ${name}`))
          found.push(`${placeOf(file, text, text.indexOf(call))}: ${name} says nothing of ${record ?? property} until that changes: OnStart shows it, too`);
    }

// ---- texts, pictures and lists that a class looks for, and never fills

const uses = new Map(); // of each word, in all sources
for (const { text } of sources) for (const word of text.match(/\w+/g) ?? []) uses.set(word, (uses.get(word) ?? 0) + 1);
for (const { place, file, text, 1: name } of matches(within('client'), /\bWIDGET\((?:Text|SImage|LoopVerticalScrollView), (\w+)/g))
  if (!/^client\/(base|devtools|ui\/manifest)/.test(file) && (file.endsWith('.h') ? uses.get(name) : timesIn(text, name)) == 1) found.push(`${place}: nobody fills ${name}`);

for (const line of found) console.error(line);
process.exit(found.length || !sources.length ? 1 : 0);
