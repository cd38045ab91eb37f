// The result of a quiz: the place, the experience and the items.
#include "net/network_manager.h"
#include "records/events.h"
#include "records/quiz.h"
#include "records/scenes.h"
#include "tables/items.h"
#include "ui/items/quality.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"
#include "ui/widgets/node_looks.h"

static std::string PlaceText(int place) { return GameItemUtil::GetLanguageThenFormat("QuestionPanel_3", {place}); }
static std::string ExperienceText(int64_t exp) { return GameItemUtil::GetLanguageThenFormat("QuestionPanel_4", {exp}); }

// Shows the items of a text like "20210041,1;20210012,5", each in a copy of `pattern`.
static void ShowDrops(const Ref<Node>& row, const Ref<Node>& pattern, const std::string& things, bool hasQuality) {
  // Without a pattern there is nothing to copy, and the row stays as it is.
  if (!pattern) return;
  // Counts only the entries that are shown, so a skipped one leaves no gap.
  int count = 0;
  for (std::string_view entry : SplitList(things, ';')) {
    const auto parts = Split(entry, ',');
    // An entry needs exactly an item number and an amount, and the item must be known. In
    // "20210041,1;7" the second entry is skipped.
    const auto thing = parts.size() == 2 ? GameItemUtil::GetItemMainCfg(ParseInt(parts[0])) : nullptr;
    if (!thing) continue;
    // Asks for one more copy each time and fills the last one.
    const Ref<Node> slot = ShowCopies(row, pattern, ++count).back();
    FillSlot({slot, "icon", hasQuality ? "bg1" : nullptr, hasQuality ? "frame" : nullptr, "num"},
        FindDropLook(thing->ID), parts[1]);
  }
  // Clears the row if no entry was usable, which includes an empty text.
  if (count == 0) ShowChildren(row, 0);
}

struct ZhiDoujiesuanPanelManifest {
  WIDGET(Text, rankText);
  WIDGET(Text, scoreText);
  WIDGET(Rect, dropParent);
  WIDGET(Text, sceneFinishCounter);  // the time until all players leave
  WIDGET(TriggerListener, exitBtn);
};

// The result of the quiz for all players.
class ZhiDoujiesuanPanel : public UIBase {
  OPERATION(Init);
  ZhiDoujiesuanPanelManifest ui;

 public:
  // Unpacks the arguments in the order in which QuestionPanel passes them. It uses the widgets
  // that the Init without arguments reads, so that one must run first.
  void Init(QuickVarList& args) {
    const auto [place, exp, things] = ArgumentsAs<int, int64_t, std::string>(args);
    SetText(ui.rankText, PlaceText(place));
    SetText(ui.scoreText, ExperienceText(exp));
    // The first child of the row itself serves as the pattern.
    ShowDrops(ui.dropParent->node, ui.dropParent->node->Child(0), things, true);
  }

 private:
  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.exitBtn, {this, [this] {
      Send(LeaveInstance{});
      Close();
    }});
  }
  void Register() override {
    Listen<EventOver>({this, [this](const EventOver& end) {
      ShowTimeLeft(ui.sceneFinishCounter, end.finishTime, {.form = TimeForm::Seconds, .text = "SyzfWinPanel_1"});
    }});
  }
};
REGISTER(ZhiDoujiesuanPanel);

// The same with fewer details.
class CommonjiesuanPanel : public UIBase {
  OPERATION(Init);
  HANDLER(OnExit);

 public:
  using UIBase::Init;
  // This overload alone would hide the Init of the base class, so the using line keeps both
  // visible.
  void Init(QuickVarList& args) {
    const auto [place, exp, things] = ArgumentsAs<int, int64_t, std::string>(args);
    const Ref<Node> prize = GetTargetNode("game/question_prize");
    SetText({prize, "text1"}, PlaceText(place));
    SetText({prize, "text2"}, ExperienceText(exp));
    // Here the pattern is looked up by name, and the slots are filled without quality nodes.
    ShowDrops(prize->Find("drop"), prize->Find("prefab"), things, false);
  }

 private:
  void OnExit() {
    Send(LeaveQuiz());
    Close();
  }
};
REGISTER(CommonjiesuanPanel);
