// Draws large figures, one stroke of the brush each: ../fight_ui/fight_0.png to fight_9.png are golden, for what is won in
// a fight; countdowm_0.png to countdowm_9.png are pale, for the time until the fallen wake; yellow_0.png to yellow_9.png
// tell the VIP level.
// Run it with: npm install --no-package-lock && node digits.js
const fs = require('fs'), path = require('path'), { Resvg } = require('@resvg/resvg-js');
const OUT = path.join(__dirname, '..', 'fight_ui');

const strokes = [
  'M24 12Q10 13 10 36Q10 60 24 60Q38 60 38 36Q38 13 24 12Z', 'M14 22L26 12V60', 'M11 24Q13 11 25 12Q38 14 36 27Q33 38 11 59H39',
  'M12 14H36L23 32Q38 33 37 46Q35 60 22 60Q13 59 10 51', 'M28 12L9 44H40M31 30V61', 'M35 13H15L13 33Q37 26 37 45Q36 60 22 60Q13 59 10 52',
  'M33 13Q11 22 10 44Q11 60 24 60Q38 59 38 45Q37 33 24 33Q14 34 11 43', 'M10 14H38Q25 34 21 61', 'M24 12Q12 13 13 23Q14 32 24 35Q37 39 37 48Q36 60 24 60Q11 60 11 48Q12 39 24 35Q35 32 35 23Q35 13 24 12Z',
  'M37 29Q34 39 24 39Q11 38 10 27Q11 12 24 12Q38 13 38 28Q37 50 16 60',
];
const looks = { fight: ['#FFF0C4', '#F0A53F', '#2C1C0C'], countdowm: ['#FFFFFF', '#8CC8EA', '#1A2833'], yellow: ['#FFF6DF', '#F3C766', '#1A2833'] };
fs.mkdirSync(OUT, { recursive: true });
for (const [name, [light, dark, edge]] of Object.entries(looks)) strokes.forEach((way, digit) => {
  const line = (color, width) => `<path d="${way}" fill="none" stroke="${color}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;
  const paint = `<linearGradient id="g" x1="0" y1="0" x2="0" y2="1" gradientUnits="userSpaceOnUse" gradientTransform="scale(1 72)"><stop offset="0" stop-color="${light}"/><stop offset="1" stop-color="${dark}"/></linearGradient>`;
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="48" height="72"><defs>${paint}</defs>${line(edge, 15)}${line('url(#g)', 8)}</svg>`;
  fs.writeFileSync(path.join(OUT, `${name}_${digit}.png`), new Resvg(svg).render().asPng());
});
