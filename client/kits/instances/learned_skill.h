#pragma once  // To show what a duel has taught: LearnedSkill, the part learned_skill
#include "figures/ui_model.h"
#include "platform/text/text.h"
#include "ui/manifest.h"

// The skill that a won duel teaches the player's profession, and who has taught it.
struct LearnedSkill {
  WIDGET(UIModel, model);
  WIDGET(Rect, bookEffect);
  WIDGET(Text, learned);
  WIDGET(Text, skillName);
  void Show(int event) const;  // an event without a row in "skillclone_fight_cfg" has taught nothing
};
