#pragma once
#include "platform/scene/rect.h"
#include "platform/text/text.h"
#include "ui/manifest.h"

struct RoleKeyCfg;

// What a fighting style is like, as every screen shows it that lets the player choose one.
struct StyleIntroduction {
  WIDGET(Text, m_introduce);
  WIDGET(Text, message);    // of its skills
  WIDGET(Text, skillName);
  WIDGET(Rect, attack);     // rows of stars
  WIDGET(Rect, support);
  WIDGET(Rect, control);
  void Show(const RoleKeyCfg& role) const;
};
