// The people of the story. Each looks different from everybody else in
// the same place. people.js explains how to add one.
const { box, cyl, cone, ico, loft } = require('./mesh');
const { knot, fringe, beard, moustache } = require('./hair');
const wear = require('./wear');
const BRASS = '#C9A15C',
  STRAW = '#D0AE66',
  PAPER = '#F1E6CE',
  BRICK = '#A94B33',
  WHITE = '#DAD8D2',
  OLD_SKIN = '#DDAE88';

// ---- parts that several heads share

function strawHat(p, c, colour, band) {
  const hat = [
    [-0.03, 0.36, 0.36],
    [0.035, 0.25, 0.25],
    [0.1, 0.13, 0.13],
    [0.165, 0.012, 0.012],
  ];
  const r = [-0.16, 0, 0];
  p.add(loft(hat, 14), colour, c.H, { at: c.at(0, 0.085, -0.02), r, both: true, lo: 0.74, hi: 1.14, v: 0.07 });
  p.add(cyl(0.136, 0.165, 0.028, 10), band, c.H, { at: c.at(0, 0.165, -0.034), r });
}
const GREY = { lo: 0.8, hi: 1.1, v: 0.05 };

// ---- Willow Ford

const people = {
  // Aunt Hua: greying hair in a bun, under a red kerchief. Her body is villager_aunt.
  aunt: {
    head: {
      female: 1,
      hair: '#7D726C',
      make(p, c) {
        c.K = GREY;
        p.add(ico(0.075, 1), c.h, c.H, { at: c.at(0, 0.1, -0.2), ...c.K });
        wear.headband(p, c, '#B85A44', { high: 0.075, y: 0.1, up: 0.008 });
        p.add(cone(0.03, 0.1, 4), '#B85A44', c.H, { at: c.at(0.05, 0.2, 0.1), r: [0.4, 0, -0.7], s: [1, 1, 0.5] });
        p.add(cone(0.03, 0.1, 4), '#B85A44', c.H, { at: c.at(-0.03, 0.2, 0.1), r: [0.4, 0, 0.7], s: [1, 1, 0.5] });
      },
    },
  },

  // Elder Shu: a long pale robe, white hair in a knot, a beard to the chest.
  sage: {
    skin: OLD_SKIN,
    body: {
      cloth: '#8C9A86',
      robe: PAPER,
      sash: '#5B4A5E',
      trim: PAPER,
      hem: 0.24,
      robeHem: 0.18,
      panel: PAPER,
      extra(p) {
        wear.mantle(p, '#5B4A5E', { low: 1.2, edge: BRASS });
      },
    },
    head: {
      hair: WHITE,
      grey: 1,
      brow: 0.02,
      make(p, c) {
        c.K = GREY;
        knot(p, c, 0.2, '#5B4A5E');
        beard(p, c, 0.34, 0.07);
      },
    },
  },

  // Gardener Mi: a blue smock with an apron, a hat of pale straw, a braid.
  gardener: {
    skin: '#D9A57C',
    body: {
      female: 1,
      cloth: '#5F86A8',
      robe: PAPER,
      sash: '#3F5E45',
      hem: 0.6,
      robeHem: 0,
      panel: 0,
      sleeve: 'narrow',
      trousers: '#6D6455',
      boots: '#4F6B4C',
      tails: 0,
      extra(p, k) {
        wear.apron(p, k, '#7FA065', 0.56, { bib: 1.32 });
        wear.bag(p, k, 1, STRAW, '#6E9A5B', { size: [0.1, 0.14, 0.18] });
      },
    },
    head: {
      female: 1,
      hair: '#8A4F2E',
      smile: 0.5,
      make(p, c) {
        strawHat(p, c, '#E6D3A0', '#7FA065');
        wear.braid(p, c, c.h, '#7FA065');
      },
    },
  },

  // Wen, who sells cloth: as many colours as he has bales, and two of these on his back.
  draper: {
    body: {
      wide: 1.08,
      cloth: '#8C3F6E',
      robe: '#F0CE8A',
      sash: '#2F7F86',
      trim: '#F0CE8A',
      panel: '#2F7F86',
      hem: 0.36,
      extra(p) {
        wear.roll(p, '#4C7FB0', PAPER, { at: [0, 1.2, -0.23], r: 0.075, length: 0.56 });
        wear.roll(p, '#D9702F', PAPER, { at: [0, 1.35, -0.22], r: 0.075, length: 0.5 });
        wear.ruff(p, '#2F7F86', 0.11, 1.45);
      },
    },
    head: {
      short: 1,
      smile: 0.6,
      make(p, c) {
        moustache(p, c);
        const cap = [
          [0, 0.166, 0.168],
          [0.06, 0.188, 0.188],
          [0.13, 0.15, 0.155],
          [0.16, 0.05, 0.05],
        ];
        p.add(loft(cap, 10, { head: true }), '#F0CE8A', c.H, { at: c.at(0, 0.075, -0.025), r: [-0.14, 0, 0], lo: 0.82 });
        p.add(ico(0.034, 0), '#2F7F86', c.H, { at: c.at(0, 0.13, 0.145) });
      },
    },
  },

  // Innkeeper Bo: broad, bald, with a white apron and a red nose of his own making.
  innkeeper: {
    skin: '#E3AC86',
    body: {
      wide: 1.3,
      cloth: '#B5573A',
      robe: PAPER,
      sash: '#6A4836',
      hem: 0.56,
      robeHem: 0,
      panel: 0,
      sleeve: 'narrow',
      trousers: '#4E4A52',
      tails: 0,
      extra(p, k) {
        wear.apron(p, k, '#EDE8DA', 0.5, { from: -3, to: 2, bib: 1.3 });
        wear.bag(p, k, -1, '#6A4836', BRASS, { size: [0.05, 0.1, 0.12] });
      },
    },
    head: {
      hair: '#5A3B2C',
      short: 1,
      smile: 0.7,
      brow: 0.018,
      make(p, c) {
        beard(p, c, 0.06, 0.085);
        p.add(ico(0.164, 2), '#E3AC86', c.H, { at: c.at(0, 0.075, -0.02), s: [0.93, 0.93, 0.9], lo: 1, hi: 1.1 });
        p.add(ico(0.024, 0), '#D98468', c.H, { at: c.at(0, -0.035, 0.15) });
      },
    },
  },

  // Teacher Yun: slate and chalk, a square cap, glasses.
  teacher: {
    body: {
      wide: 0.94,
      cloth: '#4A5560',
      robe: '#E9E4D2',
      sash: '#8FA7A0',
      trim: '#E9E4D2',
      panel: '#E9E4D2',
      hem: 0.3,
      extra(p, k) {
        wear.bag(p, k, 1, '#7A4E34', PAPER, { size: [0.06, 0.2, 0.16] });
      },
    },
    head: {
      hair: '#6B6560',
      short: 1,
      tilt: -0.12,
      make(p, c) {
        c.K = GREY;
        p.add(box(0.27, 0.1, 0.27), '#4A5560', c.H, { at: c.at(0, 0.17, -0.03), r: [-0.12, 0, 0], lo: 0.85, hi: 1.2 });
        p.add(box(0.034, 0.034, 0.02), '#E9E4D2', c.H, { at: c.at(0, 0.155, 0.115), r: [-0.12, 0, 0.785] });
        p.pair((s) => {
          for (const y of [-0.045, 0.02])
            p.add(box(0.075, 0.007, 0.008), BRASS, c.H, { at: c.at(s * 0.054, y, 0.15), r: [0, s * 0.3, 0] });
        });
        p.add(cone(0.018, 0.1, 4), c.h, c.H, { at: c.at(0, -0.17, 0.1), r: [Math.PI, 0, 0] });
      },
    },
  },

  // Keeper Sang of the shrine: white and vermilion, silver hair down her back.
  keeper: {
    skin: OLD_SKIN,
    body: {
      female: 1,
      cloth: '#ECE7DA',
      robe: '#C4452F',
      sash: '#C4452F',
      trim: '#C4452F',
      panel: 0,
      hem: 0.5,
      robeHem: 0.2,
      flare: 0.33,
    },
    head: {
      female: 1,
      hair: WHITE,
      grey: 1,
      smile: 0.2,
      make(p, c) {
        c.K = GREY;
        fringe(p, c, 4);
        wear.headband(p, c, '#C4452F', { high: 0.03 });
        c.tail(0.1, 0.55);
      },
    },
  },

  // Madam Ru: plum silk and gold, her hair high, with flowers in it.
  hostess: {
    body: {
      female: 1,
      cloth: '#5E3A63',
      robe: '#E8B7A8',
      sash: '#E0A03C',
      trim: '#E8B7A8',
      panel: '#E8B7A8',
      hem: 0.26,
      flare: 0.3,
    },
    head: {
      female: 1,
      eyes: 1.7,
      smile: 0.5,
      make(p, c) {
        p.add(ico(0.1, 1), c.h, c.H, { at: c.at(0, 0.24, -0.07), s: [1.25, 1, 0.9], ...c.K });
        p.add(ico(0.065, 1), c.h, c.H, { at: c.at(0, 0.345, -0.08), ...c.K });
        p.add(cyl(0.008, 0.008, 0.4, 5), '#F3C766', c.H, { at: c.at(0, 0.27, -0.06), r: [0, 0, 1.3] });
        for (const [x, y, colour] of [
          [0.1, 0.19, '#E9849A'],
          [0.135, 0.15, PAPER],
          [0.065, 0.225, '#F3C766'],
        ])
          p.add(ico(0.034, 0), colour, c.H, { at: c.at(x, y, 0.06) });
      },
    },
  },

  // Old Peng: a cape of river straw, a hat that has seen more rain than sun, a white beard.
  ferryman: {
    scale: 0.96,
    skin: '#C98F66',
    body: {
      cloth: '#3F5F78',
      robe: '#C9CEC4',
      sash: '#8A5F3C',
      hem: 0.62,
      robeHem: 0,
      panel: 0,
      sleeve: 'narrow',
      trousers: '#7E7668',
      boots: '#5A4A3C',
      tails: 0,
      extra(p, k) {
        wear.mantle(p, '#A88F5C', { rows: 3, low: 1.08 });
        wear.gourd(p, k, 1);
      },
    },
    head: {
      hair: WHITE,
      grey: 1,
      brow: 0.022,
      short: 1,
      smile: 0.5,
      make(p, c) {
        c.K = GREY;
        beard(p, c, 0.2, 0.1);
        strawHat(p, c, '#A88F5C', '#3F5F78');
      },
    },
  },

  // ---- Heron Meadow

  // Fisher Nan: a coat the colour of rain, a yellow kerchief, and a roll of net.
  fisher: {
    skin: '#C98F66',
    body: {
      female: 1,
      wide: 1.1,
      cloth: '#3C6E71',
      robe: '#E0B84C',
      sash: '#6A4836',
      hem: 0.58,
      robeHem: 0,
      panel: 0,
      sleeve: 'narrow',
      trousers: '#4A4E58',
      boots: '#2F3440',
      tails: 0,
      extra(p, k) {
        wear.roll(p, '#B9B39A', '#6A4836', { at: [0, 1.25, -0.23], turn: 60, r: 0.09, length: 0.5 });
        wear.strap(p, k, '#6A4836', 1);
        wear.ruff(p, '#E0B84C', 0.11, 1.45);
      },
    },
    head: {
      female: 1,
      hair: '#4B3A30',
      smile: 0.1,
      make(p, c) {
        wear.bob(p, c, -0.13, 0.16);
        const cloth = [
          [0, 0.166, 0.166],
          [0.08, 0.15, 0.152],
          [0.14, 0.06, 0.06],
        ];
        p.add(loft(cloth, 10, { head: true }), '#E0B84C', c.H, { at: c.at(0, 0.08, -0.028), r: [-0.2, 0, 0], lo: 0.85 });
      },
    },
  },

  // Painter Qiu: a smock with all his colours on it, a soft red cap, and a picture of the field on his back.
  painter: {
    body: {
      wide: 0.95,
      cloth: '#DCD3BE',
      robe: '#5B6E9A',
      sash: '#5B6E9A',
      hem: 0.6,
      robeHem: 0,
      panel: 0,
      trousers: '#5B6E9A',
      tails: 0,
      extra(p, k) {
        const board = { at: [0, 1.2, -0.24], lo: 0.95 };
        p.add(box(0.56, 0.42, 0.03), '#8A5F3C', 'body_01', board);
        p.add(box(0.5, 0.18, 0.012), '#E9C58A', 'body_01', { at: [0, 1.29, -0.26], lo: 0.95 });
        p.add(box(0.5, 0.18, 0.012), '#7FA065', 'body_01', { at: [0, 1.11, -0.26], lo: 0.95 });
        p.add(box(0.02, 0.2, 0.012), '#5A3A2C', 'body_01', { at: [0.08, 1.2, -0.27] });
        p.add(box(0.13, 0.02, 0.012), '#5A3A2C', 'body_01', { at: [0.08, 1.24, -0.27] });
        wear.strap(p, k, '#8A5F3C', 1);
        const chest = (x, y) => [x, y, k.chestRings(1.46, y, 0.012)[0][2] * Math.sqrt(1 - (x / 0.25) ** 2)];
        for (const [x, y, colour] of [
          [0.06, 1.2, '#C4452F'],
          [-0.07, 1.27, '#3C6E71'],
          [-0.04, 1.12, '#E0A03C'],
        ])
          p.add(ico(0.028, 0), colour, k.torso, { at: chest(x, y), s: [1, 1, 0.4] });
      },
    },
    head: {
      hair: '#A8572E',
      eyes: 1.8,
      make(p, c) {
        fringe(p, c, 4);
        const cap = [
          [0, 0.155, 0.155],
          [0.035, 0.225, 0.215, 0.03],
          [0.08, 0.19, 0.18, 0.045],
          [0.1, 0.05, 0.05, 0.045],
        ];
        p.add(loft(cap, 11, { head: true }), '#C4452F', c.H, { at: c.at(0, 0.11, -0.03), r: [-0.1, 0, -0.12], lo: 0.8 });
        p.add(cone(0.03, 0.1, 5), c.h, c.H, { at: c.at(0, -0.175, 0.1), r: [Math.PI, 0, 0], ...c.K });
      },
    },
  },

  // The warden of the Crane Pass Gate: slate, with a cape like wings, and the red crown of a crane on his hat.
  gatewarden: {
    scale: 1.03,
    skin: '#B98259',
    body: {
      wide: 1.1,
      cloth: '#5F7488',
      robe: '#E8E4D8',
      sash: '#2E2F36',
      hem: 0.44,
      robeHem: 0.36,
      panel: 0,
      sleeve: 'narrow',
      bracer: '#2E2F36',
      trousers: '#2E2F36',
      tails: 0,
      extra(p, k) {
        wear.mantle(p, '#EDEBE2', { rows: 3, low: 1.1, edge: '#2E2F36' });
        wear.bag(p, k, 1, '#8A5F3C', BRASS, { size: [0.06, 0.2, 0.16] }); // the book in which he counts the travellers
      },
    },
    head: {
      brow: 0.02,
      tilt: 0.06,
      short: 1,
      make(p, c) {
        moustache(p, c);
        const hat = [
          [-0.02, 0.27, 0.27],
          [0.02, 0.175, 0.177],
          [0.1, 0.15, 0.152],
          [0.15, 0.08, 0.08],
        ];
        const r = [-0.08, 0, 0];
        p.add(loft(hat, 12, { head: true }), '#3B4048', c.H, { at: c.at(0, 0.09, -0.02), r, both: true, lo: 0.8, hi: 1.15 });
        p.add(ico(0.085, 1), '#C4452F', c.H, { at: c.at(0, 0.235, -0.03), s: [1, 0.5, 1] });
      },
    },
  },

  // Sergeant Gu: the mail of a watch that is no more, moss-green and rusty, a grey beard.
  veteran: {
    skin: OLD_SKIN,
    body: {
      wide: 1.06,
      cloth: '#5C6650',
      robe: '#A89B7C',
      sash: '#4A3B30',
      hem: 0.5,
      robeHem: 0.42,
      panel: 0,
      sleeve: 'narrow',
      bracer: '#6E5440',
      trousers: '#54503F',
      tails: 0,
      collar: 0,
      extra(p, k) {
        wear.plates(p, k, ['#8A5F45', '#77806C'], 3, 1.36);
        wear.cloak(p, k, '#6B7A58', 0.5, 0.33);
        wear.shoulderPlate(p, k, 1, ['#8A5F45', '#77806C']);
        wear.ruff(p, '#6B7A58', 0.12, 1.445);
      },
    },
    head: {
      hair: '#B9B6AE',
      grey: 1,
      short: 1,
      brow: 0.022,
      tilt: 0.1,
      smile: -0.1,
      make(p, c) {
        c.K = GREY;
        beard(p, c, 0.16, 0.09);
        const helmet = [
          [-0.01, 0.178, 0.18],
          [0.05, 0.17, 0.172],
          [0.12, 0.12, 0.125],
          [0.15, 0.03, 0.03],
        ];
        p.add(loft(helmet, 9, { head: true }), '#77806C', c.H, { at: c.at(0, 0.085, -0.02), r: [-0.1, 0, 0.06], lo: 0.78 });
        p.add(cyl(0.18, 0.184, 0.024, 9), '#8A5F45', c.H, { at: c.at(0, 0.085, -0.02), r: [-0.1, 0, 0.06] });
      },
    },
  },
};

const bodies = {},
  heads = {};
for (const [name, { scale, skin, body, head }] of Object.entries(people)) {
  if (body) bodies[`villager_${name}`] = { scale, skin, ...body };
  heads[`head_${name}`] = { scale, skin, ...head };
}
module.exports = { bodies, heads };
