#pragma once
#include "platform/scene/rect.h"
#include "platform/text/text.h"
#include "ui/manifest.h"

struct RoleKeyCfg;

// Describes a fighting style. For all screens that let the player choose one.
struct StyleIntroduction {
  WIDGET(Text, m_introduce);
  WIDGET(Text, message);    // describes its skills
  WIDGET(Text, skillName);
  WIDGET(Rect, attack);     // each of these is a row of stars
  WIDGET(Rect, support);
  WIDGET(Rect, control);
  void Show(const RoleKeyCfg& role) const;
};
