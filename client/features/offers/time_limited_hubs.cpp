/*
 * Gives two activity windows their common behaviour: drawing the entries, selecting one and
 * opening its page. Both ways of selecting end in SelectaActivity: OptionsButtonShow calls it
 * while drawing the selected entry, and OnSelectActivity calls it after a press. The derived
 * classes name the place their activities come from and change details through virtual methods,
 * such as grey entries, red points, a block on input and a message to the server.
 */
#include "core/ask.h"
#include "net/network_manager.h"
#include "records/activities.h"
#include "services/activities/activity_hub.h"
#include "services/open_functions.h"
#include "ui/red_points/red_points.h"

// The window for activities that last some days. When the list is filled, the entry at the selected index opens.
class TimeLimitedHub : public ActivityHub {
 protected:
  explicit TimeLimitedHub(ActivityPos place) : ActivityHub(place) {}

  // While this is true, presses on entries and the closing of the window have no effect.
  virtual bool cantClick() const { return false; }
  virtual void OnLook(int /*activity*/) {}  // called when the activity's page opens

  void OptionsButtonShow(Ref<LoopViewPoolCell> cell, int index) override {
    const Ref<INewActivityXmlLoader> activity = At(index);
    // A cell without an activity is hidden, and so is the one for promises that are all kept.
    SetActive(cell, activity && !(activity->ActivityId == ofPromises && IsKept()));
    if (!activity) return;
    const std::string name = std::to_string(activity->ActivityId);
    ShowEntry(cell, name, activity->MenuName, index == clickIndex_);
    // Drawing the selected entry again also selects its activity again, so SelectaActivity must
    // bear repeated calls for the same id.
    if (index == clickIndex_) SelectaActivity(name);
  }

  FIELD(Ref<Text>, title);
  HANDLER(OnClickClose);
  void OnClickClose() { Close(); }

  HANDLER(OnSelectActivity);
  void OnSelectActivity(int, Ref<Node> pressed) {
    const int index = OptionsButtonLVSV_->GetIndex(pressed);
    if (cantClick() || index == clickIndex_) return;
    clickIndex_ = index;
    const Ref<Node> entry = pressed->GetAbove<LoopViewPoolCell>()->node;
    Choose(entry);
    SelectaActivity(entry->name);
  }

  OPERATION(SelectaActivity);
  // An unknown id or a locked activity ends here, before the title or the page changes.
  void SelectaActivity(const std::string& id) {
    const auto its = ConfigManager::Get<PloyMenuLoader>()->GetActivityXMLLoader(ParseInt(id));
    if (!its || !ButtonControllerManager::IsButtonUnlock(id, true)) return;
    OnLook(its->ActivityId);
    SetText(title, its->MenuName);
    ShowActivity(*its);
  }

  void OnCloseEvent() override {
    if (!cantClick()) ActivityHub::OnCloseEvent();
  }

 private:
  static constexpr int ofPromises = 10009;  // hidden when all its rewards have been claimed
  // Parts with ActivityData don't count. Of three parts, one of them with data, the other two must
  // be completed for this to be true. It is also true if the activity has no parts at all.
  static bool IsKept() {
    const auto parts = NewActivityManage::GetSubActivityInfoS(ofPromises);
    return !parts || std::ranges::none_of(*parts, [](auto& part) {
      return part->ActivityData.empty() && part->Status != NewActivityStatus::Completed;
    });
  }

  int clickIndex_ = 0;
};

class TimeLimitactivityPanel : public TimeLimitedHub {
 public:
  TimeLimitactivityPanel() : TimeLimitedHub(ActivityPos::TimeLimteTool) {}

 private:
  // The lock is looked up by the cell's name, so the base method, which hands the id to ShowEntry,
  // has to run first. Without an activity there is no such id, and the look of the hidden cell is
  // left alone.
  void OptionsButtonShow(Ref<LoopViewPoolCell> cell, int index) override {
    TimeLimitedHub::OptionsButtonShow(cell, index);
    if (At(index)) SetGrey(cell, !ButtonControllerManager::IsButtonUnlock(cell->node->name));
  }
  // An activity has news if it appears at least once in the red points kept for this window.
  bool HasNews(int activity) const override {
    return std::ranges::count(GameItemUtil::GetRedPointDic(uiName), activity) > 0;
  }
};
REGISTER(TimeLimitactivityPanel);

// Activities of this server only. Tells the server which activities the player has looked at.
class LocalTimeLimitactivityPanel : public TimeLimitedHub {
 public:
  LocalTimeLimitactivityPanel() : TimeLimitedHub(ActivityPos::TimeLimteLocal) {}

 private:
  // A draw is being shown.
  bool cantClick() const override { return AskPanel<bool>("TimeLimitDrawPanel", "IsTweenTime"); }
  void OnLook(int activity) override { Send(LookAtActivity{activity}); }
};
REGISTER(LocalTimeLimitactivityPanel);
