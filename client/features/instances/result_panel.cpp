#include "core/config/system_cfg.h"
#include "kits/instances/clone_text.h"
#include "records/instances.h"
#include "tables/laojun.h"
#include "tables/rules.h"
#include "tables/scene_kind.h"
#include "ui/items/item_slot.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"

struct ResultPanelManifest {
  WIDGET(Text, score);
  WIDGET(Text, pastNumText);
  WIDGET(Text, timeText);
  WIDGET(Text, expText);
  WIDGET(Text, countText);
  WIDGET(Text, recordText);
  WIDGET(Rect, dropList);
  WIDGET(TriggerListener, exitBtn);
  WIDGET(Text, exitText);
  WIDGET(TriggerListener, nextBtn);
  WIDGET(Text, nextText);
};

// An instance has been won: what it has brought, until the server leads everybody out. The kinds differ in what they are
// told, in what they show of it, and in whether one may go on.
class ResultPanel : public UIBase {
 protected:
  enum Given { Event, Time, Experience, Drop, Photo };
  struct Look {
    EventDefine kind;          // None: any
    std::vector<Given> given;  // to Init, in this order
    bool hasGrade = false, showsTime = true;
  };
  explicit ResultPanel(Look look) : look(std::move(look)) {}

  OPERATION(Init);
  void Init(QuickVarList& args) {
    Expect(args.GetInt(0));
    auto value = [&](Given what) -> Variant {
      auto at = std::ranges::find(look.given, what);
      return at == look.given.end() ? Variant() : args.GetVariant(int(at - look.given.begin()));
    };
    finishTime = value(Time).GetInt64();
    rule = ConfigManager::Get<RuleConfigCfgLoader>()->GetRuleCfgByID(value(Event).GetInt());
    const std::vector<std::pair<int, int>> drops = GameItemUtil::AnalyseItemString(value(Drop).GetString());
    for (const Ref<Text>& text : {ui.score, ui.pastNumText, ui.recordText, ui.nextText}) Say(text, "");
    for (const Ref<Text>& text : {ui.timeText, ui.expText, ui.countText}) SetText(text, "");  // their rows go by themselves
    SetActive(ui.nextBtn, false), SetActive(ui.exitBtn, true);
    CountDown(ui.exitText, finishTime, "stringui_71");
    ShowDrops(drops);
    if (look.kind != EventDefine::None && rule && EventDefine(ParseInt(rule->GetProp("EventDefine"))) != look.kind) return;
    if (look.showsTime) SetText(ui.timeText, ClearTime());
    SetText(ui.expText, value(Experience).GetString());
    if (look.hasGrade) Say(ui.score, GetLanguageText("result_grade_" + std::to_string(std::min(Grade(), 3) + 1)));
    ShowMore(drops);
  }
  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.exitBtn, {this, [this](int, Ref<Node>) { Leave(); }});
    SetBtnClick(ui.nextBtn, {this, [this](int, Ref<Node>) { GoOn(); }});
  }

  virtual void Expect(int /*event*/) {}  // before the values are read
  virtual void ShowDrops(const std::vector<std::pair<int, int>>& drops) { ShowPrizes(drops); }
  virtual void ShowMore(const std::vector<std::pair<int, int>>& /*drops*/) {}
  virtual void GoOn() {}
  void Leave() {
    NetworkManager::SendCustom(CLIENT_CUSTOMMSG_CLONE_QUIT);
    ClosePanel(node->name);
  }

  void ShowPrizes(const Things& prizes) {
    SetActive(ui.dropList, !prizes.empty());
    ShowItems(ui.dropList, prizes);
  }
  std::string ClearTime() const {  // without the moment for which everybody may stay
    const int stay = ParseInt(ConfigManager::Get<SystemCfgLoader>()->GetSystemConfig("clonescene", "finish_wait_time"));
    const int64_t seconds = (finishTime - Scene()->GetPropLong("StartTime")) / 1000 - stay;
    return seconds > 59 ? GameItemUtil::GetLanguageThenFormat("FightWinPanel_1", {seconds / 60, seconds % 60})
                        : GameItemUtil::GetLanguageThenFormat("FightWinPanel_4", {seconds});
  }
  static void Say(const Ref<Text>& text, const std::string& words) { SetActive(text, !words.empty()), SetText(text, words); }
  static void CountDown(const Ref<Text>& text, int64_t end, const char* key, Callback<void()> onOver = {}) {
    SetActive(text, true);
    ShowTimeLeft(text, end, {.form = TimeForm::Seconds, .text = key, .onOver = std::move(onOver)});
  }
  static Ref<NetObject> Scene() { return NetObjectManager::Scene(); }
  static int Grade() { return Scene()->GetPropInt("LCScoreLevel"); }  // 0 is the best
  int NextEvent() const { return rule ? ParseInt(rule->GetProp("NextCloneEvent")) : 0; }

  Look look;
  ResultPanelManifest ui;
  int64_t finishTime = 0;
  Ref<RuleCfg> rule;
};

class NTSDWinPanel : public ResultPanel {
 public:
  NTSDWinPanel() : ResultPanel({EventDefine::NanTian, {Event, Time, Experience}}) {}

 private:
  void ShowMore(const std::vector<std::pair<int, int>>&) override { SetText(ui.countText, std::to_string(Scene()->GetPropInt("Temp1"))); }
  void Register() override {
    Listen(SERVER_CUSTOMMSG_SOUTH_RECORD, {this, [this](SERVER_CUSTOM_MESSAGE_ENUM, QuickVarList& args) {
      const int64_t before = args.GetLong(0), now = args.GetLong(1);
      if (0 < before && before < now) Say(ui.recordText, GameItemUtil::GetLanguageThenFormat("FightWinPanel_7", {(now - before) * 100 / before}));
    }});
  }
};
REGISTER(NTSDWinPanel);

// One flawless stage leads to the next one.
class YingXiongTiaoZhanWinPanel : public ResultPanel {
 public:
  YingXiongTiaoZhanWinPanel() : ResultPanel({EventDefine::HeroChallenge, {Event, Time, Drop}, true}) {}

 private:
  void ShowMore(const std::vector<std::pair<int, int>>&) override {
    constexpr double Breath = 5;
    const bool goesOn = Grade() == 0 && NextEvent() > 0;
    SetActive(ui.exitBtn, !goesOn);
    if (goesOn) CountDown(ui.nextText, ServerTimeIn(Breath), "next_challenge");
  }
};
REGISTER(YingXiongTiaoZhanWinPanel);

class YiWangFeiXuWinPanel : public ResultPanel {
 public:
  YiWangFeiXuWinPanel() : ResultPanel({EventDefine::None, {Event, Time, Drop}}) {}
};
REGISTER(YiWangFeiXuWinPanel);

// What the robbers had belongs to everybody, or to whom it was given.
class ShanZeiChaoXueWinPanel : public ResultPanel {
 public:
  ShanZeiChaoXueWinPanel() : ResultPanel({EventDefine::DoRob, {Event, Time, Experience, Drop}}) {}

 private:
  void ShowDrops(const std::vector<std::pair<int, int>>&) override {
    Things prizes;
    for (const FinalDrop& drop : FinalDrop::Of(Scene())) {
      if (drop.owner != 0 && drop.owner != MainPlayer()->GetPropLong("RGuid")) continue;
      auto known = std::ranges::find(prizes, drop.item, &ThingCount::thing);
      known == prizes.end() ? void(prizes.emplace_back(drop.item, drop.count)) : void(known->count += drop.count);
    }
    ShowPrizes(prizes);
  }
};
REGISTER(ShanZeiChaoXueWinPanel);

class JiangHuShiLianWinPanel : public ResultPanel {
 public:
  JiangHuShiLianWinPanel() : ResultPanel({EventDefine::JiangHu, {Event, Time, Drop, Photo}}) {}
};
REGISTER(JiangHuShiLianWinPanel);

class HuanYeLCWinPanel : public ResultPanel {
 public:
  HuanYeLCWinPanel() : ResultPanel({EventDefine::None, {Time, Drop}, true}) {}

 private:
  void ShowMore(const std::vector<std::pair<int, int>>&) override { SetText(ui.expText, GainedExperience()); }
};
REGISTER(HuanYeLCWinPanel);

// The next floor begins by itself. Runes come to sight one after another.
class FuWenTaWinPanel : public ResultPanel {
 public:
  FuWenTaWinPanel() : ResultPanel({EventDefine::RuneTower, {Event, Time, Drop}, false, false}) {}

 private:
  static constexpr int Essence = 20280003;
  void ShowDrops(const std::vector<std::pair<int, int>>& drops) override {
    std::vector<std::pair<int, int>> runes = drops;
    std::erase_if(runes, [](auto& drop) { return drop.first == Essence; });
    ShowPrizes(runes);
    StopRoutine("runes");
    if (!runes.empty()) StartRoutine(Appear(SlotsOf(ui.dropList->node, int(runes.size()))), "runes");
  }
  static Routine Appear(std::vector<Ref<Node>> slots) {
    for (auto& slot : slots) slot->SetActive(false);
    for (auto& slot : slots) {
      co_await Seconds(0.5f);
      slot->SetActive(true);
    }
  }
  void ShowMore(const std::vector<std::pair<int, int>>& drops) override {
    constexpr double Breath = 5;
    for (auto [thing, count] : drops) if (thing == Essence) Say(ui.recordText, GameItemUtil::GetItemName(thing) + " +" + std::to_string(count));
    SetActive(ui.nextBtn, NextEvent() > 0);
    StopTime(ui.exitText), Say(ui.exitText, "");
    CountDown(ui.nextText, ServerTimeIn(Breath), "next_level_1", {this, [this] {
      if (!node->IsActive()) return;
      NetworkManager::SendCustom(CLIENT_CUSTOMMSG_CLONE_CONTINUE, {NextEvent()});
      ClosePanel(node->name);
    }});
  }
  void GoOn() override {
    if (NextEvent() <= 0) return;
    StopTime(ui.nextText);
    NetworkManager::SendCustom(CLIENT_CUSTOMMSG_CLONE_CONTINUE, {NextEvent()});
    ClosePanel(node->name);
  }
};
REGISTER(FuWenTaWinPanel);

// With prizes one has reached a place to rest; without any, the next floor is near.
class LaoJunWinPanel : public ResultPanel {
 public:
  LaoJunWinPanel() : ResultPanel({EventDefine::None, {Event, Time, Drop}, true}) {}

 private:
  static int Floor() { return MainPlayer()->GetPropInt("LaoJunSchedule"); }
  void ShowDrops(const std::vector<std::pair<int, int>>& drops) override {
    ShowPrizes(drops);
    const auto slots = SlotsOf(ui.dropList->node, int(drops.size()));
    for (size_t i = 0; i < drops.size(); ++i)
      if (drops[i].second >= 10000) ShowItem(slots[i], FindLook(drops[i].first), Format("{0:F2}", {drops[i].second / 100 / 100.0}) + GetLanguageText("text_ui_wan"));
  }
  void ShowMore(const std::vector<std::pair<int, int>>& drops) override {
    constexpr double Breath = 5;
    constexpr int FloorsOfTower = 10;
    if (auto floor = ConfigManager::Get<LaoJunCloneCfgLoader>()->GetLaoJunDataByID(Floor()))
      Say(ui.pastNumText, GameItemUtil::GetLanguageThenFormat("Laojun_Win_1", {(floor->TaType - 1) * FloorsOfTower + floor->FloorNum}));
    if (Grade() > 0) SetText(ui.expText, GainedExperience());
    SetActive(ui.nextBtn, drops.empty()), SetActive(ui.exitBtn, !drops.empty());
    if (drops.empty()) CountDown(ui.nextText, ServerTimeIn(Breath), "Laojun_Win_2");
    else CountDown(ui.exitText, ServerTimeIn(Breath), "stringui_71", {this, [this] { if (node->IsActive()) Leave(); }});
  }
  void GoOn() override {
    auto next = ConfigManager::Get<LaoJunRuleCfgLoader>()->GetRuleByID(Floor() + 1);
    if (!next) return;
    NetworkManager::SendCustom(CLIENT_CUSTOMMSG_LAOJUN_CONTINUE, {next->RuleID, next->ID});
    ClosePanel(node->name);
  }
};
REGISTER(LaoJunWinPanel);

// For any of these kinds, whoever opens it: what it is told depends on the event, which comes first.
class FightWinPanel : public ResultPanel {
 public:
  FightWinPanel() : ResultPanel({EventDefine::None, {}}) {}

 private:
  EventDefine kind = EventDefine::None;
  void Expect(int event) override {
    const Ref<RuleCfg> ended = ConfigManager::Get<RuleConfigCfgLoader>()->GetRuleCfgByID(event);
    kind = ended ? EventDefine(ParseInt(ended->GetProp("EventDefine"))) : EventDefine::None;
    look = {kind, {Event, Time, Drop}, kind == EventDefine::HeroChallenge, kind != EventDefine::PaoXiao && kind != EventDefine::RuneTower};
    if (kind == EventDefine::NanTian) look.given = {Event, Time, Experience};
    if (kind == EventDefine::DoRob) look.given = {Event, Time, Experience, Drop};
  }
  void ShowMore(const std::vector<std::pair<int, int>>&) override {
    if (kind == EventDefine::NanTian) SetText(ui.countText, std::to_string(Scene()->GetPropInt("Temp1")));
    SetActive(ui.nextBtn, kind == EventDefine::RuneTower && NextEvent() > 0);
  }
  void GoOn() override {
    NetworkManager::SendCustom(CLIENT_CUSTOMMSG_CLONE_CONTINUE, {NextEvent()});
    ClosePanel(node->name);
  }
};
REGISTER(FightWinPanel);
