// Shows each catch, and all catches when the player leaves the water.
#include "net/network_manager.h"
#include "properties/fishing.h"
#include "records/fishing.h"
#include "services/tasks/task_prizes.h"
#include "ui/items/reward_slot.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/openings/fishing.h"
#include "ui/panel.h"
#include "ui/panels/panel_manager.h"

static int ThingIn(const std::string& text) { return ParseInt(Split(text, ',')[0]); }  // `text` is like "20271011,1"

struct FishingItemPanelManifest {
  WIDGET(SImage, icon);
  WIDGET(Text, text);
};

// Shows a catch for five seconds. Then the player casts the line again.
class FishingItemPanel : public UIBase {
  OPERATION(IsAuto);
  bool IsAuto() { return MainPlayer()->Get(prop::AutoFishing) != 0; }

  FishingItemPanelManifest ui;
  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    if (Data().Count() > 0) SetPhoto(ui.icon, GameItemUtil::GetItemPhoto(ThingIn(Given<TellCatch>().thing)));
    PanelManager::Instance()->StartRoutine(SetTime(), uiName);  // goes on even while a dialogue hides the panel
  }
  Routine SetTime() {  // closes the panel; with several catches the first one's time counts
    for (int left = 5; left > 0; --left) {
      SetText(ui.text,
          GetLanguageText("fish_condition_111") + GameItemUtil::GetLanguageThenFormat("QuestionPanel_5", {left}));
      co_await Seconds(1);
    }
    Close();
  }
  void OnCloseEvent() override {
    UIBase::OnCloseEvent();
    if (MainPlayer()->Get(prop::FishingStatus) > 0) Send(CastLine{});  // otherwise the player has reeled in
  }
  void OnClose() override { PanelManager::Instance()->StopRoutine(uiName); }
};
REGISTER(FishingItemPanel);

class FishingGetCell : public LoopViewPoolCell {};
REGISTER(FishingGetCell);

struct FishingGetPanelManifest {
  WIDGET(Text, textT);
  WIDGET(LoopVerticalScrollView, view, FishingGetCell);
};

// Shows what the player has gained by fishing.
class FishingGetPanel : public UIBase {
  FishingGetPanelManifest ui;
  std::vector<int> itemidList_;

  void Init() override {
    ReadManifest(ui);
    ui.view->SetHandler({this, [this](Ref<LoopViewPoolCell> cell, int index) {
      ShowReward(Ref<Node>(cell->node), itemidList_[size_t(index)], "1");
    }});
  }
  void OnStart() override {
    constexpr int Experience = 120001;
    if (Data().Count() != 2) return;
    const auto given = Given<SeeWholeCatch>();
    itemidList_.clear();
    if (given.things)
      for (const std::string& thing : given.things->value)
        if (!thing.empty()) itemidList_.push_back(ThingIn(thing));
    SetText(ui.textT, TaskExperience(Experience) * given.seconds);
    ui.view->Resume(int(itemidList_.size()));
  }
};
REGISTER(FishingGetPanel);
