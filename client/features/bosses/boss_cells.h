#pragma once
#include "records/bosses.h"
#include "tables/boss_info.h"
#include "things/things.h"
#include "ui/items/drop_cell.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"
#include "ui/widgets/shortcuts.h"

// Rows that several boss screens use. A screen lists them and fills them with Show.

struct BossWorldBossCellManifest {
  WIDGET(Rect, bgs);
  WIDGET(Rect, bg);
  WIDGET(SImage, icon);
  WIDGET(Text, levelText);
  WIDGET(Rect, selectGo);
  WIDGET(Rect, timeGo);    // the time until the boss appears again
  WIDGET(Rect, noticeGo);  // shown if the player wants a notice when the boss appears
  WIDGET(Text, nameText);
  WIDGET(Rect, peaceful);
  WIDGET(Rect, refresh);   // shown if the boss is away for an unknown time
  WIDGET(Text, jieText);
};
class BossWorldBossCell : public CellOf<BossWorldBossCellManifest> {
 public:
  void Show(int index, BossInfo& boss);  // shows the boss from its tables

 protected:
  struct Grounds {
    Ref<Rect> special;  // has a child for each kind of special boss
    Ref<Rect> plain;    // shows a picture behind all other bosses
  };
  virtual Grounds GroundsFor(const BossInfo& boss) const;
};
class BossHomeBossCell : public BossWorldBossCell {  // for the boss home
  Grounds GroundsFor(const BossInfo&) const override { return {ui.bgs, ui.bgs}; }
};

// An item that the boss drops. The best items shine. Only in the boss home do runes, souls and money have a picture.
class BossWorldDropCell : public BossHomeDropCell {
 public:
  static void ShowDrop(Ref<LoopViewPoolCell> cell, const int& thing);
};

// Who defeated the boss, and when.
struct BossWorldRecordCellManifest {
  WIDGET(Text, time);
  WIDGET(Text, killer);
};
class BossWorldRecordCell : public CellOf<BossWorldRecordCellManifest> {
 public:
  void Show(const BossKillers::Killer& killer);
};
class BossHomeRecordCell : public BossWorldRecordCell {};
