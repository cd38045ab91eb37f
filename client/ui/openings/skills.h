/*
 * Ties panels to styles and skills. Two structs share "SkillTipsPanel", and `face`, listed first,
 * tells them apart: 1 or 2.
 */
#pragma once
#include "core/opening.h"

struct PreviewStyle {
  std::optional<int> style;
  OPENS("FactionShowPanel", style);
};

struct ChooseFightStyle {
  int place = 0;
  OPENS("SkillUseFactionPanel", place);
};

struct SeeGenius {
  int type = 0;
  OPENS("SkillGeniusPanel", type);
};

struct TellAboutSkill {
  /* `unused` holds its place in the list, so that `styleName` stays sixth. */
  int face = 1, style = 0, place = 0, level = 0, unused = 1;
  std::optional<std::string> styleName;
  OPENS("SkillTipsPanel", face, style, place, level, unused, styleName);
};

struct TellAboutHeart {
  int face = 2, method = 0;
  std::optional<bool> isActive;
  OPENS("SkillTipsPanel", face, method, isActive);
};
