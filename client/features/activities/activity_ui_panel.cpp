#include "core/panels.h"
#include "net/network_manager.h"
#include "records/activities.h"
#include "services/activities/activity_hub.h"
#include "services/open_functions.h"
#include "ui/widgets/node_looks.h"

// The activities for all players. Below them are gifts for this player, and the last entry is for gift codes.
class ActivityUIPanel : public ActivityHub {
 public:
  ActivityUIPanel() : ActivityHub(ActivityPos::Welfare) {}

 private:
  static constexpr int ofWholeServer = 10005;  // this activity has its own screen
  static constexpr const char *gift = "gift", *special = "special";

  bool Lists(int activity) const override { return activity != ofWholeServer; }
  // An entry that is always hidden, and the one for codes.
  int Count() const override { return ActivityHub::Count() + 2; }

  int First() const override {  // selects the activity that a link leads to
    const auto wanted = std::ranges::find(activityXmlLoaderData_, linkID_, &INewActivityXmlLoader::ActivityId);
    return wanted == activityXmlLoaderData_.end() ? 0 : int(wanted - activityXmlLoaderData_.begin());
  }

  void OnStart() override {
    Send(AskForGifts());
    linkID_ = Data().Count() > 0 ? std::get<0>(Given<int>()) : -1;
    current_.clear();
    Mark(std::exchange(chosen_, nullptr), false);
    ActivityHub::OnStart();
  }
  void Register() override {
    ActivityHub::Register();
    Listen<WaitingGifts>({this, [this](const WaitingGifts& waiting) {
      gifts_ = waiting.gifts;
      ShowGifts();
    }});
  }
  void ShowGifts() {
    PooledList gifts;
    for (const std::string& each : gifts_) gifts->Add(each);
    if (GetPanel("SpecialAwardUIPanel")) CallPanel("SpecialAwardUIPanel", "ShowSpecialAwardInfo", gifts);
  }

  void OptionsButtonShow(Ref<LoopViewPoolCell> cell, int index) override {
    const Ref<INewActivityXmlLoader> activity = At(index);
    const bool isCodes = index == Count() - 1;
    const std::string name = activity ? std::to_string(activity->ActivityId) : gift;
    const bool isShown = activity ? ButtonControllerManager::IsButtonUnlock(name) : isCodes;
    SetActive(cell, isShown);
    if (!activity && !isCodes) return;
    ShowEntry(
        cell, name, activity ? activity->MenuName : GameItemUtil::GetLanguage("text_ui_acitvity_12"), name == current_);
    SetActive({cell->node, "select"}, name == current_);
    if (name == current_) chosen_ = cell->node;
    if (!activity) return;
    const bool isWanted = linkID_ < 1 || !isShown ? index == 0 : activity->ActivityId == linkID_;
    // Only when the list is filled: scrolling back to the entry leaves the page as it is.
    if (isWanted && std::exchange(filled_, OptionsButtonLVSV_->Filling()) != OptionsButtonLVSV_->Filling())
      ChooseEntry(cell->node);
  }

  HANDLER(OnClickClose);
  void OnClickClose() { OnCloseEvent(); }

  HANDLER(OnSelectActivity);
  void OnSelectActivity(int, Ref<Node> pressed) {
    const Ref<LoopViewPoolCell> entry = pressed->GetAbove<LoopViewPoolCell>();
    ChooseEntry(entry ? Ref<Node>(entry->node) : node->FindBelow(special));  // a tab outside the list
  }
  void ChooseEntry(const Ref<Node>& entry) {
    const std::string name = entry->name;
    if (!ButtonControllerManager::IsButtonUnlock(name, true)) return;
    const int id = ParseInt(name);
    Send(LookAtActivity{id});
    if (std::exchange(current_, name) == name) return;
    Mark(std::exchange(chosen_, entry), false);
    Mark(entry, true);
    if (name == gift) return OpenPage("GiftExchangeUIPanel");
    if (name == special) {
      OpenPage("SpecialAwardUIPanel");
      return ShowGifts();
    }
    const auto activity = std::ranges::find(activityXmlLoaderData_, id, &INewActivityXmlLoader::ActivityId);
    if (activity != activityXmlLoaderData_.end()) ShowActivity(**activity);
  }

  static void Mark(const Ref<Node>& entry, bool isChosen) {
    SetActive({entry, "select"}, isChosen);
    SetSelected(entry, isChosen);
  }

  int linkID_ = -1;  // the activity to show first
  int filled_ = -1;  // the filling of the list for which it was shown
  std::string current_;  // the selected entry
  Ref<Node> chosen_;  // the selected entry's node
  std::vector<std::string> gifts_;  // gifts for this player, from the server's last message
};
REGISTER(ActivityUIPanel);
