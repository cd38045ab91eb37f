// To let an item that the player has just gained fly over the screen: CallPanel("ModelGetPanel", "AddItemShow", {item})
#include <deque>
#include <set>

#include "combat/requests/behavior_buffer_manager.h"
#include "core/config/system_cfg.h"
#include "core/open_with.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "hud/gains/pick_item_cell.h"
#include "net/server_time_manager.h"
#include "records/bosses.h"
#include "records/gains.h"
#include "records/tasks.h"
#include "records/team.h"
#include "services/vip.h"
#include "tables/equipment.h"
#include "tables/scene_kind.h"
#include "tables/task_steps.h"
#include "things/things.h"
#include "ui/lists/plain_lists.h"
#include "ui/openings/skills.h"
#include "ui/panel.h"
#include "ui/panels/main_panels.h"

struct ModelGetPanelManifest {
  WIDGET(Rect, content);
  WIDGET(Rect, exp_lable);  // where experience rises from
  WIDGET(Rect, item_lable);  // where items rise from
  WIDGET(LoopViewPool, ExpPool, XPCell);
  WIDGET(LoopViewPool, itemPool, PickItemCell);
  WIDGET(LoopViewPool, spPool, XPCell);
  WIDGET(LoopViewPool, xpPool, XPCell);
};

// A queue that hands out its entries one at a time, with a pause between them.
template <class T>
class OneByOne {
 public:
  // `first` is the pause before the very first entry; at 0 that one comes out at the next call.
  explicit OneByOne(double interval, double first = 0) : interval_(interval), left_(first) {}
  void Add(T entry) { waiting_.push_back(std::move(entry)); }
  void Clear() { waiting_.clear(); }
  size_t Count() const { return waiting_.size(); }
  std::optional<T> Next(double passed) {  // the next entry, if it is time for it
    // The time runs only while something waits, since the test for an empty queue comes first. An
    // entry that arrives after a long quiet thus still waits out the rest: with 0.35 left and
    // frames of 0.1 seconds it comes out at the fourth call.
    if (waiting_.empty() || (left_ -= passed) > 0) return {};
    // Set anew, not added to, so that a long frame doesn't let several entries out in a row.
    left_ = interval_;
    T next = std::move(waiting_.front());
    waiting_.pop_front();
    return next;
  }

 private:
  std::deque<T> waiting_;
  const double interval_;
  double left_;
};

// Everything that the player gains floats over the screen for a moment: experience, points, items. During auto-fight it
// sums up the experience once a minute. It also lists the items picked up in an instance, for the result screen.
class ModelGetPanel : public UIBase {
  // Compared with the source of a gain, so the order matters: ADDEXP_TYPE_NPC_KILL has to stay 3.
  enum EXP_LOG {
    ADDEXP_TYPE_NORMAL,
    ADDEXP_TYPE_TASK,
    ADDEXP_TYPE_GM,
    ADDEXP_TYPE_NPC_KILL,
    ADDEXP_TYPE_ITEM,
    ADDEXP_TYPE_SCENE_BONUS
  };
  struct ItemLable {
    std::string photo;
    int color = 1, star = 0, rankLevel = 0;
  };

  ModelGetPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  OneByOne<std::string> exps_{0.2}, xps_{0.2};
  OneByOne<ItemLable> items_{0.1};
  OneByOne<int> sps_{0.35, 0.35};
  bool isFullScreen_ = false;  // a screen covers the world
  bool sumsUp_ = false, isInstance_ = false;
  // Experience since the last summary; minute_ holds the seconds of auto-fight since then.
  int64_t minExp_ = 0;
  double minute_ = 0;
  std::vector<int> cloneDropList_;  // in the order in which they were picked up

  static float Bonus(const char* key) { return float(ToNumber<double>(SystemValue("exp", key)).value_or(0)); }
  bool IsSeen() const { return node->IsActive(); }

  void Init() override {
    ReadManifest(ui);
    const EventDefine kind = GameItemUtil::GetCloneCommon();
    // In other kinds of instance SumUp keeps its clock at 0 and reports nothing.
    sumsUp_ = kind == EventDefine::None || kind == EventDefine::NanTian;
  }
  void OnStart() override {
    cloneDropList_.clear();
    isInstance_ = IsFBScene();
  }
  void Register() override {
    Listen(player_, {this, &ModelGetPanel::OnPlayerChanged});
    Listen(GameEventTypes::OpenPanelEvent, {this, &ModelGetPanel::OnPanelEvent});
    Listen(GameEventTypes::ClosePanelEvent, {this, &ModelGetPanel::OnPanelEvent});
    Listen<GainsExperience>({this, &ModelGetPanel::OnExp});
    Listen<GainsPractice>({this, &ModelGetPanel::OnPoints});
    Listen<FindsThing>({this, &ModelGetPanel::OnPickUp});
    Listen<GainsReward>({this, [this](const GainsReward& reward) {
      if (IsSeen()) AddItemShow(reward.thing);
    }});
    Listen<GainsThings>({this, &ModelGetPanel::OnThings});
    Listen<OpensBox>({this, &ModelGetPanel::OnBox});
    Listen<BossChestOpened>({this, &ModelGetPanel::OnBossChest});
    Listen<TaskDone>({this, &ModelGetPanel::OnTask});
  }
  void OnPanelEvent(GameEventTypes event, QuickVarList& args) {
    const auto [panel] = ArgumentsAs<std::string>(args);
    if (PanelManager::IsFullScreenPanel(panel)) isFullScreen_ = event == GameEventTypes::OpenPanelEvent;
  }
  void OnPlayerChanged(Ref<NetObject>, const std::string& name, const Variant& before, const Variant& now) {
    if (name == prop::XP && now.GetInt() > before.GetInt())
      xps_.Add("+ " + std::to_string(now.GetInt() - before.GetInt()) + " " + GetLanguageText("system_91000208"));
  }

  // ---- experience

  std::string MoreForMonsters() const {  // such as "30%", or empty
    const int members = TeamMembers::Of(player_).Count();
    // A team of two to four has a bonus of its own size; a single player or a larger team gets
    // none from here.
    float sum = members >= 2 && members <= 4 ? Bonus(members == 2 ? "team2" : members == 3 ? "team3" : "team4") : 0;
    for (auto property : {"MonsterExpRate", "MonsterExpRateAdd", "WorldLevelExpRateAdd"})
      sum += player_->GetPropFloat(property);
    sum += VipBonus();
    // The sum is a fraction: 0.3 becomes "30%". A sum of 0.01 or less counts as none, so that no
    // "0%" appears.
    return sum - 0.01f > 0 ? std::to_string(int(std::lround(sum * 100))) + "%" : "";
  }
  float VipBonus() const {
    constexpr size_t experience = 7;  // its place among the VIP privileges
    const int level = player_->Get(prop::VIPLevel);
    const auto& privileges = ConfigManager::Get<VipCfgLoader>()->GetAllPrivileges();
    // The size is checked before the place is used, and a level that isn't listed falls through to
    // the trial below. The table holds whole percent as text: "50" gives 0.5.
    if (level > 0 && VipInfoManager::IsVipVaild() && privileges.size() > experience)
      if (auto value = privileges[experience].Privileges.find(level); value != privileges[experience].Privileges.end())
        return float(ParseInt(value->second)) / 100;
    // A trial that hasn't run out yet is worth 30%.
    return player_->Get(prop::VIPProbationTime) > ServerTimeManager::GetServerTime() ? 0.3f : 0.0f;
  }

  void OnExp(const GainsExperience& gain) {
    // Counted before the test below, so that the summary also holds what was gained while the
    // panel was hidden or the queue was full.
    minExp_ += gain.amount;
    // With 16 lines waiting, further ones are dropped, or the display would lag far behind the
    // fight.
    if (!IsSeen() || exps_.Count() > 15) return;
    std::string text = "+ " + std::string(Trim(GetLanguageText("KillExp"))) + " " + std::to_string(gain.amount);
    if (const std::string more = MoreForMonsters(); gain.source == ADDEXP_TYPE_NPC_KILL && !more.empty())
      text += "(+" + more + ")";
    exps_.Add(text);
  }

  void SumUp() {
    Ref<PlayerEntity> player = EntityManager::MainPlayer();
    const bool fights = sumsUp_ && player && player->HasSmart();
    // The minute must be unbroken: a single frame without auto-fight sets the clock back to 0.
    minute_ = fights ? minute_ + FrameClock::FrameTime() : 0;
    if (minute_ < 60) return;
    // After a minute without gains the text is empty instead of "0".
    CallPanel("DualTouchPanel", "showExp", {minExp_ < 1 ? "" : GameItemUtil::FormatMoneyToString(minExp_, 0)});
    minExp_ = 0;
    minute_ = 0;
  }

  void OnPoints(const GainsPractice& gain) {
    if (IsSeen()) sps_.Add(gain.amount);
  }

  // ---- items

  OPERATION(AddItemShow);  // `thing` is the item's config ID
  void AddItemShow(int thing) {
    // With 11 items waiting, further ones aren't shown; this touches the display alone, not the
    // list for the result screen.
    if (items_.Count() > 10) return;
    if (auto piece = FindPiece(thing)) {
      constexpr int forAll = 99;
      // A piece of equipment flies only if it fits the player's profession or has 99, for all. The
      // return below also holds for a piece that doesn't fit, so that it isn't tried again as a
      // plain item.
      if (piece->Prof == forAll || piece->Prof == player_->Get(prop::Prof))
        items_.Add({piece->Photo, piece->Color, piece->Star, piece->Rank});
      return;
    }
    auto item = GameItemUtil::GetItemMainCfg(thing);
    const ItemLook look = FindLook(thing);
    // An item without a picture would fly as an empty slot, so it is left out, as are those with
    // CustomType 1.
    if ((item && item->CustomType == 1) || look.photo.empty()) return;
    items_.Add({look.photo, std::max(1, look.color)});
  }

  void OnThings(const GainsThings& gain) {
    if (!IsSeen()) return;
    for (std::string_view entry : Split(gain.things, ';')) {
      // The ID is what stands before the first comma; a count behind it plays no part here.
      const int thing = ParseInt(Split(entry, ',').front());
      auto item = GameItemUtil::GetItemMainCfg(thing);
      if (item && item->Popup != 0) CallOpen("CityPromptUIPanel", UILAYER::HIGH, "ShowItem", {thing});
      AddItemShow(thing);
    }
  }
  // Reads "20210001,5;20210002,1,0": item and count. Adds up repeated items and ignores further values.
  static Things CountsIn(const std::string& list) {
    Things counts;
    // An entry with fewer than two values is skipped, so an empty piece of the list adds nothing.
    // "7,5;7,2" gives 7 items of the ID 7.
    for (std::string_view entry : Split(list, ';'))
      if (const auto parts = Split(entry, ','); parts.size() >= 2)
        counts.Add(ThingCount(ParseInt(parts[0]), ParseInt(parts[1])));
    return counts;
  }
  void ShowBox(const char* operation, const PooledList& things) { OpenWith("BoxOpenUIPanel", operation, things); }
  void ShowEach(const Things& things) {
    // One flight for each kind, however many there are: the count is left to the window of the
    // box.
    for (auto [thing, count] : things) AddItemShow(thing);
  }
  void OnBox(const OpensBox& opened) {
    constexpr int ofBoxes = 2;
    const int box = ParseInt(opened.box);
    auto item = GameItemUtil::GetItemMainCfg(box);
    if (!item) return;
    const Things things = CountsIn(opened.things);
    // Only a box with Popup 2 opens the window; the contents fly over the screen in either case.
    if (item->Popup == ofBoxes) ShowBox("SetGetItems", {box, things.Text()});
    ShowEach(things);
  }
  void OnBossChest(const BossChestOpened& chest) {
    const Things things = CountsIn(chest.things);
    ShowBox("SetGetBossDefeatItems", {things.Text()});
    ShowEach(things);
  }
  void OnTask(const TaskDone& done) {
    auto pack = ConfigManager::Get<TaskRewardsPackCfgLoader>()->GetConfig(done.task);
    // One fixed picture stands for whatever items the task gives; they aren't looked up here.
    if (IsSeen() && pack && pack->hasItem) items_.Add({"20882000"});
  }
  void OnPickUp(const FindsThing& found) {
    // Noted before the test for visibility, so that the result screen also lists what was picked
    // up while the panel was hidden.
    if (isInstance_) cloneDropList_.push_back(found.thing);
    if (IsSeen() && (FindPiece(found.thing) || GameItemUtil::GetItemMainCfg(found.thing))) AddItemShow(found.thing);
  }
  OPERATION(GetCloneDrops);  // the items picked up in an instance, in that order, for its result screen
  // Appends to the caller's list and leaves its own as it is, so asking twice gives the same
  // answer; OnStart empties it.
  void GetCloneDrops(QuickVarList& drops) {
    for (int thing : cloneDropList_) drops.AddInt(thing);
  }

  OPERATION(FactionShow);  // shows a new fighting style, once the player isn't mounted
  void FactionShow(int style) {
    if (player_->Get(prop::MountFacadeState) != 0)
      BehaviorBufferManager::UseBehaviorBuffer(BehaviorBufferType::BehaviorBufferTypeHorse, {0});
    // The short delay leaves time for what was asked for above; it also applies to a player who
    // wasn't mounted.
    CallLater(0.1, {this, [style] { OpenPanel(PreviewStyle{.style = style}); }});
  }

  // ---- showing, a queue for each kind

  void OnUpdate() override {
    const double passed = FrameClock::FrameTime();
    // Must come before Next, or one more line would rise behind the screen that covers the world.
    // What is dropped here is still in minExp_ for the summary.
    if (isFullScreen_) exps_.Clear();
    if (auto text = exps_.Next(passed)) Rise(ui.ExpPool, *text, PlaceOf(ui.exp_lable), {{0, 0}, {0, 240}});
    // Each queue gives out one entry a frame at most and keeps its own pause, so a flood of one
    // kind doesn't hold up the others.
    if (auto item = items_.Next(passed)) Fly(*item);
    SumUp();
    const Vec2 points(-526, -382);
    if (auto amount = sps_.Next(passed))
      Rise(ui.spPool, "+ " + std::to_string(*amount) + " " + GetLanguageText("PanelTextTools_232"), points,
          {{0, 0}, {0, 245}});
    if (auto text = xps_.Next(passed)) Rise(ui.xpPool, *text, points, {{0, 0}, {0, 245}});
  }
  static Vec2 PlaceOf(const Ref<Rect>& label) { return label ? label->AnchoredPosition() : Vec2(0); }
  // Turns steps relative to the start into places: from (-526, -382), the step (0, 245) ends at
  // (-526, -137).
  static std::vector<Vec2> From(Vec2 start, std::vector<Vec2> way) {
    for (Vec2& point : way) point += start;
    return way;
  }
  template <class Cell>
  Ref<Cell> Fetch(const Ref<LoopViewPool>& pool) {
    // Without a pool or a free cell the result is null. The entry has already left its queue by
    // then and simply isn't shown.
    Ref<Cell> cell = pool ? pool->FetchItem<Cell>() : nullptr;
    if (!cell) return nullptr;
    // The places of the tween are meant within `content`, whatever the cell's parent was in the
    // pool.
    cell->node->SetParent(ui.content->node);
    cell->node->SetActive(true);
    return cell;
  }
  void Rise(const Ref<LoopViewPool>& pool, const std::string& text, Vec2 start, std::vector<Vec2> way) {
    if (Ref<SPCell> cell = Fetch<SPCell>(pool)) {
      // XPCell finds its way back through m_pool alone, so this is set before the tween starts.
      cell->m_pool = pool;
      cell->Execute(text, From(start, std::move(way)), {1, 0});
    }
  }
  void Fly(const ItemLable& item) {
    Ref<PickItemCell> cell = Fetch<PickItemCell>(ui.itemPool);
    if (!cell) return;
    // Wipes the picture and the stars that the cell may still have from its last flight.
    cell->Reset();
    cell->Execute(item.photo, item.color, item.star, From(PlaceOf(ui.item_lable), {{0, 0}, {100, 250}, {700, 400}}),
        {1, 0}, item.rankLevel);
  }
};
REGISTER(ModelGetPanel);
