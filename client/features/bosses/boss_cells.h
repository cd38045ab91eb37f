#pragma once
#include "tables/boss_info.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"
#include "ui/widgets/shortcuts.h"

// The rows that several screens of bosses have in common. A screen lists them and fills them with Show:
//
//   WIDGET(LoopVerticalScrollView, mainView, BossWorldBossCell);
//   void ShowBoss(Ref<LoopViewPoolCell> cell, int index) { cell.As<BossWorldBossCell>()->Show(index, bosses[index]); }

struct BossWorldBossCellManifest {
  WIDGET(SImage, bgs);
  WIDGET(SImage, icon);
  WIDGET(Text, levelText);
  WIDGET(Rect, selectGo);
  WIDGET(Rect, timeGo);
  WIDGET(Rect, noticeGo);  // the player wants to hear when it comes
  WIDGET(Text, nameText);
  WIDGET(Rect, bg);        // its children are grounds for special ones
  WIDGET(Rect, peaceful);
  WIDGET(Rect, refresh);
  WIDGET(Text, jieText);
};
class BossWorldBossCell : public LoopViewPoolCell {
 public:
  BossWorldBossCellManifest ui;
  void Init() override { ReadManifest(ui); }
  void ShowBg(int number);  // from 1 on
  void Show(int index, const Ref<BossInfo>& boss);
};

// What a boss drops, with a tap that tells about it.
struct BossWorldDropCellManifest {
  WIDGET(SImage, icon);
  WIDGET(SImage, frame);
  WIDGET(SImage, bg);
  WIDGET(Rect, starGo);
  WIDGET(Text, rankLevel);
  WIDGET(Rect, effect);
};
class BossWorldDropCell : public LoopViewPoolCell {
 public:
  BossWorldDropCellManifest ui;
  void Init() override { ReadManifest(ui); }
  void Show(int thing);
};

struct BossHomeDropCellManifest {
  WIDGET(SImage, icon);
  WIDGET(SImage, frame);
  WIDGET(SImage, bg);
  WIDGET(Rect, starGo);
  WIDGET(Text, count);
  WIDGET(Text, rankLevel);
  WIDGET(Rect, effect);
};
class BossHomeDropCell : public LoopViewPoolCell {
  HANDLER(ClickIcon);

 public:
  BossHomeDropCellManifest ui;
  int item_id = 0;
  void Init() override { ReadManifest(ui); }
  void Reset() override;
  void SetItemID(int id) { item_id = id; }
  void SetItemValue(const std::string& text) { SetText(ui.count, text); }
  void ClickIcon(int, Ref<Node>);
};

// Who has killed it, and when.
struct BossRecordCellManifest {
  WIDGET(Text, time);
  WIDGET(Text, killer);
};
class BossRecordCell : public LoopViewPoolCell {
 public:
  BossRecordCellManifest ui;
  void Init() override { ReadManifest(ui); }
  void Show(const BossKillInfo& kill);
};
class BossWorldRecordCell : public BossRecordCell {};
class BossHomeRecordCell : public BossRecordCell {};
