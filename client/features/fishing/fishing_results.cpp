// What a player has caught: each thing by itself, and all of them when he leaves the water.
#include "net/network_manager.h"
#include "properties/fishing.h"
#include "records/fishing.h"
#include "services/tasks/task_prizes.h"
#include "ui/lists/list_rows.h"
#include "ui/openings/fishing.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"

// Each catch by itself, several of a kind, too: "20271011,1;20271011,1". What has no number is the thing alone.
static std::vector<int> CaughtIn(const std::string& text) {
  std::vector<int> things;
  for (std::string_view each : SplitList(text, ';')) things.push_back(ParseInt(Split(each, ',')[0]));
  return things;
}

struct FishingItemPanelManifest {
  WIDGET(Rect, icon);
  WIDGET(Text, text);
};

// A catch, for five seconds; then the line is cast again, unless he has reeled in meanwhile. Opened with the thing as
// tables write it: "20271011,1".
class FishingItemPanel : public UIBase {
  FishingItemPanelManifest ui;
  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    constexpr double Shown = 5;
    if (const auto caught = CaughtIn(Given<TellCatch>().thing); !caught.empty()) ShowItem(ui.icon, caught.front());
    ShowTimeLeft(ui.text, ServerTimeIn(Shown),
        {.ticks = true, .onOver = {this, &FishingItemPanel::Close}, .write = [this](int64_t seconds) {
      return GetLanguageText("fish_condition_111") + GameItemUtil::GetLanguageThenFormat("QuestionPanel_5", {seconds});
    }});
  }
  void OnCloseEvent() override {
    StopTime(ui.text);
    UIBase::OnCloseEvent();
    if (GetPanel("FishingPanel") && MainPlayer() && MainPlayer()->Get(prop::FishingStatus) > 0) Send(CastLine{});
  }
};
REGISTER(FishingItemPanel);

struct FishingGetCellManifest {
  WIDGET(Rect, slot);
};
class FishingGetCell : public CellOf<FishingGetCellManifest> {};
REGISTER(FishingGetCell);

struct FishingGetPanelManifest {
  WIDGET(Text, textT);
  WIDGET(LoopVerticalScrollView, view, FishingGetCell);
};

// What the hours by the water have brought. Opened with the seconds and all that was caught: "20271011,1;20271012,1".
class FishingGetPanel : public UIBase {
  FishingGetPanelManifest ui;
  ListRows<int> things;

  void Init() override {
    ReadManifest(ui);
    things.Use(ui.view,
        {this, [](Ref<LoopViewPoolCell> cell, int thing) { ShowItem(cell.As<FishingGetCell>()->ui.slot, thing, 1); }});
  }
  void OnStart() override {
    constexpr int Experience = 120001;
    const auto given = Given<SeeWholeCatch>();
    things.Open(CaughtIn(given.things));
    SetText(ui.textT, std::to_string(TaskExperience(Experience) * given.seconds));
  }
};
REGISTER(FishingGetPanel);
