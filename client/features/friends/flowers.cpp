// Friends grow closer: how close they are, and the flowers that they give each other.
#include <map>
#include <utility>

#include "features/friends/contacts.h"
#include "net/network_manager.h"
#include "records/friends.h"
#include "tables/friends.h"
#include "tables/named.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/item_slot.h"
#include "ui/items/tips_util.h"
#include "ui/lists/list_rows.h"
#include "ui/openings/friends.h"
#include "ui/openings/marriage.h"
#include "ui/panel.h"

static Ref<FriendlinessPropertyCfgLoader> Levels() { return ConfigManager::Get<FriendlinessPropertyCfgLoader>(); }

struct IntimacyPanelCellManifest {
  WIDGET(Text, name);
  WIDGET(Text, need);
  WIDGET(Text, property);
  WIDGET(Rect, reached);
};
class IntimacyPanelCell : public CellOf<IntimacyPanelCellManifest> {};
REGISTER(IntimacyPanelCell);

struct IntimacyPanelManifest {
  WIDGET(Text, levelName);
  WIDGET(Text, value);
  WIDGET(Text, property);
  WIDGET(LoopVerticalScrollView, list, IntimacyPanelCell);
};
class IntimacyPanel : public UIBase {
  IntimacyPanelManifest ui;
  ListRows<Row<FriendlinessPropertyCfg>> levels_;
  Row<FriendlinessPropertyCfg> reached_;

  void Init() override {
    ReadManifest(ui);
    levels_.Use(ui.list, {this, &IntimacyPanel::ShowLevel});
  }
  void OnStart() override {
    const int intimacy = Given<SeeIntimacy>().points;
    reached_ = Levels()->GetCfgByFriendliness(intimacy);
    if (reached_) {
      SetText(ui.levelName, GetLanguageText(reached_->Title));
      SetText(ui.property, GetLanguageText(reached_->Property));
    }
    SetText(ui.value, intimacy);
    std::vector<Row<FriendlinessPropertyCfg>> all;
    for (auto& [level, row] : Levels()->GetData()) all.push_back(&row);
    levels_.Open(all);
  }
  void ShowLevel(Ref<LoopViewPoolCell> cell, const Row<FriendlinessPropertyCfg>& level) {
    auto& row = cell.As<IntimacyPanelCell>()->ui;
    SetActive(row.reached, reached_ && &*reached_ == &*level);
    SetTextForColor(row.name, GetLanguageText(level->Title), level->Color);
    SetTextForColor(row.need, level->NeedFriendliness, level->Color);
    SetTextForColor(row.property, GetLanguageText(level->Property), level->Color);
  }
};
REGISTER(IntimacyPanel);

struct TargetNameCellManifest {
  WIDGET(Text, name);
  WIDGET(Rect, chosen);
};
class TargetNameCell : public CellOf<TargetNameCellManifest> {};
REGISTER(TargetNameCell);

struct GiveHuaPanelManifest {
  WIDGET(LoopVerticalScrollView, targets, TargetNameCell);
  WIDGET(Rect, flowers);  // a slot for each kind
  WIDGET(Text, flowerName);
  WIDGET(Text, description);
  WIDGET(TriggerListener, giveBtn);
  WIDGET(TriggerListener, proposeBtn);
};

// Flowers for a friend who is there. Each makes the two closer; very close ones may think of marriage.
class GiveHuaPanel : public UIBase {
  static constexpr std::array kinds{Named::FieldFlower, Named::LotusBloom, Named::Roses};
  HANDLER(ChooseTarget);
  HANDLER(ChooseFlower);
  HANDLER(Give);
  HANDLER(Propose);

  GiveHuaPanelManifest ui;
  std::vector<Friend_Info> friends_;
  int64_t target_ = 0;  // also while his line is lost
  int flower_ = kinds.back();
  bool hasGiven_ = false;  // then one tap brings him back to giving

  void Init() override {
    ReadManifest(ui);
    ui.targets->SetHandler({this, &GiveHuaPanel::ShowTarget});
  }
  void OnStart() override {
    const auto given = Given<ChooseFlowers>();
    if (given.to) target_ = *given.to;
    if (!given.to && std::ranges::count(kinds, given.flower)) flower_ = given.flower;
    else
      for (int kind : kinds)
        if (CountOf(kind) > 0) {
          flower_ = kind;
          break;
        }
    SetActive(ui.proposeBtn, false);
    ReadFriends();
  }
  void Register() override {
    Listen<Friends>(MainPlayer(), {this, &GiveHuaPanel::ReadFriends});
    Listen<FlowersArrived>({this, &GiveHuaPanel::OnGiven});
    Listen(VIEW_ID_EQUIP_BAG, {this, &GiveHuaPanel::ShowFlower});
  }

  void ReadFriends() {  // those who are there
    friends_ = Contacts(SELECT_TYPE::friends);
    std::erase_if(friends_, [](const Friend_Info& who) { return who.m_isOnline != 1; });
    ui.targets->ResumeInPlace(int(friends_.size()));
    ShowFlower();
  }
  const Friend_Info* Target() const {
    auto found = std::ranges::find(friends_, target_, &Friend_Info::m_RGuid);
    return found == friends_.end() ? nullptr : &*found;
  }
  void ShowTarget(Ref<LoopViewPoolCell> cell, int index) {
    auto& row = cell.As<TargetNameCell>()->ui;
    SetText(row.name, PlainText(friends_[size_t(index)].m_name));
    SetActive(row.chosen, friends_[size_t(index)].m_RGuid == target_);
  }
  void ChooseTarget(int, Ref<Node> row) {
    const int64_t chosen = friends_.at(size_t(ui.targets->GetIndex(row))).m_RGuid;
    if (std::exchange(target_, chosen) != chosen) SetActive(ui.proposeBtn, false);
    ui.targets->Refresh();
    ShowGiven(false);
    ShowFlower();
  }
  void ChooseFlower(int place) {
    const int kind = kinds.at(size_t(place));
    if (std::exchange(flower_, kind) == kind || CountOf(kind) < 1) TipsUtil::OnlyShowTipsByID(kind);
    ShowGiven(false);
    ShowFlower();
  }
  void ShowFlower() {
    const auto slots = SlotsOf(ui.flowers->node, int(kinds.size()));
    for (size_t i = 0; i < slots.size(); ++i) ShowItem(slots[i], FindLook(kinds[i]), std::to_string(CountOf(kinds[i])));
    Row<ItemMainCfg> row = GameItemUtil::GetItemMainCfg(flower_);
    const int closer = row ? row->PropValue : 0;
    SetText(ui.flowerName, GameItemUtil::GetItemName(flower_));
    SetText(ui.description,
        Target() ? GameItemUtil::GetLanguageThenFormat("GiveHuaPanel_1", {PlainText(Target()->m_name), closer})
                 : GameItemUtil::GetLanguageThenFormat("GiveHuaPanel_6", {closer}));
  }

  void ShowGiven(bool hasGiven) {
    hasGiven_ = hasGiven;
    SetCaption(ui.giveBtn, GetLanguageText(hasGiven ? "flowers_more" : "GiveHuaPanel_2"));
  }
  void Give() {
    if (hasGiven_) return ShowGiven(false);
    if (friends_.empty()) return GameItemUtil::ShowSystemMessageByLanguage("system_92002005");
    if (!Target()) return GameItemUtil::ShowSystemMessageByLanguage("system_92002006");
    if (CountOf(flower_) < 1) return GameItemUtil::ShowSystemMessageByLanguage("GiveHuaPanel_4");
    Send(HonourFriend{.role = target_, .flower = flower_, .count = 1});
  }
  void OnGiven(const FlowersArrived& flowers) {
    if (flowers.way == FlowersArrived::Received || !Target()) return;  // somebody has given some to the player
    constexpr int closeEnough = 519;
    ShowGiven(true);
    GameItemUtil::ShowSystemMessageByLanguage("GiveHuaPanel_3");
    PlayUIEffect(8000079, ui.flowers, SortTypeEnum::FRONT, true);
    for (const Friend_Info& who : Contacts(SELECT_TYPE::friends))
      if (who.m_RGuid == target_) SetActive(ui.proposeBtn, who.intimacy > closeEnough);
  }
  void Propose() {
    const int64_t to = target_;
    OnDestroyEvent();
    OpenPanel("MarriageSelectPanel");
    OpenPanel(ProposeTo{.to = to});
  }
};
REGISTER(GiveHuaPanel);

// What a friend has given the player.
struct ReceivingFlowersPanelManifest {
  WIDGET(Text, from);
  WIDGET(TriggerListener, kissBtn);
};
class ReceivingFlowersPanel : public UIBase {
  HANDLER(ReturnKiss);
  HANDLER(GiveBack);
  ReceivingFlowersPanelManifest ui;
  int64_t giver_ = 0;
  bool hasKissed_ = false;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    giver_ = Given<ReceiveFlowers>().giver;
    hasKissed_ = false;
    if (const auto known = Friends::Find(MainPlayer(), &Friends::role, giver_))
      SetText(ui.from, GameItemUtil::GetLanguageThenFormat("flowers_from", {PlainText(known->name)}));
    SetGrey(ui.kissBtn, false);
  }
  void ReturnKiss() {
    if (std::exchange(hasKissed_, true)) return;
    Send(HonourFriend{.way = HonourFriend::Kiss, .role = giver_});
    SetGrey(ui.kissBtn, true);
  }
  void GiveBack() {
    Close();
    OpenPanel(ChooseFlowers{.to = giver_});
  }
};
REGISTER(ReceivingFlowersPanel);
