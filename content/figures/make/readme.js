// Writes README.md from what was built.
const fs = require('fs'), path = require('path');
module.exports = (OUT, files, moves, rig) => {
  const f = n => files[n], m = x => x.toFixed(2).replace(/0$/, ''), row = n => `${n} ${f(n).triangles}`, names = p => Object.keys(files).filter(n => n.startsWith(p));
  const clip = c => c.name + ' ' + m(c.length) + (c.speed ? ` at ${c.speed} m/s` : '') + (c.travel ? ` (${c.travel[1]} m)` : '') + (c.hit ? ` (hit ${m(c.hit)})` : '');
  const P = moves.people, say = q => P.filter(q).map(clip).join(' · '), skill = c => c.name.startsWith('skill');
  const heaviest = Math.max(...[...names('body_'), ...names('villager_')].map(n => f(n).triangles)) + Math.max(...names('head_').map(n => f(n).triangles)) + Math.max(...names('weapon_').map(n => f(n).triangles));
  fs.writeFileSync(path.join(OUT, 'README.md'), `# Figures

People, beasts and gear of the folded-paper world. Metres, Y up, facing +Z, soles on y 0, the right hand at -X. \`characters.png\` and \`clips.png\` show them.
Every file is a plain glTF 2.0 binary: flat facets, vertex colours (the hex values as they are, no conversion), one material, no textures, up to four weights a corner. Bones rest unturned (but for weapon_R_01), so a rest pose is positions alone.

## Put a person together

A person is one \`body_\` or \`villager_\` file and one \`head_\` file on the same ${rig.names.length}-bone skeleton (${rig.joints.length} bend the skin, in the same order in every file), moved by \`people_clips.glb\`. 1.9 m high. With the heaviest weapon at most ${heaviest} triangles.

| Files | Triangles |
|---|---|
| Bodies: heron, the blade wanderers; moon, the scholars | ${names('body_').map(row).join(', ')} |
| Villagers | ${names('villager_').map(row).join(', ')} |
| Plain, faceless, with its own head | ${row('plain')} |
| Heads, free to swap | ${names('head_').map(row).join(', ')} |
| Weapons, length | ${names('weapon_').map(n => `${row(n)}, ${m(f(n).h)} m`).join('; ')} |
| Wings, span; clips Stand, run, FlyIdle, FlyTwoDown | ${names('wings_').map(n => `${row(n)}, ${m(f(n).w)} m`).join('; ')} |

| Node | What it is for |
|---|---|
| Root, body_01, head_01 | the spot on the ground, chest, head |
| weapon_R_01 | right hand. A weapon's own weapon_R_01 goes here: blade along +Y, edge to +Z |
| blade_start, blade_end | ends of the cutting part, for trails; each weapon brings its own, the skeleton has blade_start for bare hands |
| addPoint_01 | between the shoulder blades: the origin of the wings goes here |
| z_zuo, zuo_pepole | the point of the rider that rests on a seat: the figure's origin. Hang the rider's Root on the mount's z_zuo and play mount |

## Clips of the people (seconds)

- **Loops**, first and last key equal: ${say(c => c.loop)}
- **Once**: ${say(c => !c.loop && !skill(c))}
- **Skills**, from guard to guard (defstang): ${say(skill)}

At the given speed the soles stand still on the ground. Clips with a speed or a distance exist twice: plain, Root at rest, the game moves the figure; and \`…_root\`, where Root travels. Loop, speed, travel and hit are also in each clip's \`extras\`.
Skills: 0 slash left, 1 slash right, 2 heavy overhead, 3 thrust (action0 steps in), 4 spin, 5 raised hand (action0 ends there) and release (action1 goes on), 6 palm and double palm, 7 leap strike.
Chains: HitOut, HitFly, HitOutFinish (thrown, in the air, down and up again) · FlyBegin, FlyIdle, FlyEnd (hovering 0.35 m up; FlyTwoDown swoops) · gong_up, gong_down (draw breath, press down) · DebutBegin, DebutLoop. MarriageDown kneels and bows. twojump_1 is the somersault of a second jump. StandFoward and StandBack are single steps.

## Beasts, each with its own skeleton and clips

| File | High × long | Triangles | Clips |
|---|---|---|---|
${Object.keys(moves).filter(k => k !== 'people').map(n => `| ${n} | ${m(f(n).h)} × ${m(f(n).l)} | ${f(n).triangles} | ${moves[n].map(clip).join(' · ')} |`).join('\n')}

skill0 bites or rams, skill1 rears up and comes down. The deer carries z_zuo on its saddle.

## In the game

\`figures.json\` says which files make which model, skeleton, worn thing and controller, under the names that tables and code use, and when a step is heard. \`graphs/\` says what figures can do: states, what leads from one to the next, and the clip of each (how to write it stands in \`client/packer/models/graph.h\`). Skills lie in bundles of their own; tables name them \`girl/skill0_action0\`, \`boy/skill0_action0\` or \`monster_ridgewolf/skill0_action0\`.

## Build again

\`cd make && npm install && npm run build\` writes and checks every file, this page and both pictures (these need Chromium; its place can be given in CHROMIUM).
\`human.js\` bodies and heads, \`gear.js\` weapons and wings, \`beasts.js\`, \`clips.js\` poses in time, \`moves.js\` how a pose is taken.
`);
};
