// Intimacy between friends, and the flowers that they give each other.
#include <utility>

#include "net/network_manager.h"
#include "records/friends.h"
#include "tables/friends.h"
#include "tables/named.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/item_slot.h"
#include "ui/items/tips_util.h"
#include "ui/lists/list_rows.h"
#include "ui/openings/friends.h"
#include "ui/panel.h"

static Ref<FriendlinessPropertyCfgLoader> Levels() { return ConfigManager::Get<FriendlinessPropertyCfgLoader>(); }

struct IntimacyPanelCellManifest {
  WIDGET(Text, name);
  WIDGET(Text, need);
  WIDGET(Text, property);
};
class IntimacyPanelCell : public CellOf<IntimacyPanelCellManifest> {};
REGISTER(IntimacyPanelCell);

struct IntimacyPanelManifest {
  WIDGET(Text, levelName);
  WIDGET(Text, level);
  WIDGET(Text, value);
  WIDGET(Text, property);
  WIDGET(LoopVerticalScrollView, list, IntimacyPanelCell);
};
// Shows the level that the given intimacy reaches, above a list of all levels from the config
// table. The points come with the opening as SeeIntimacy, so the panel shows the value of that
// moment and doesn't follow later changes.
class IntimacyPanel : public UIBase {
  IntimacyPanelManifest ui;
  ListRows<Row<FriendlinessPropertyCfg>> levels_;

  void Init() override {
    ReadManifest(ui);
    levels_.Use(ui.list, {this, &IntimacyPanel::ShowLevel});
  }
  void OnStart() override {
    const int intimacy = Given<SeeIntimacy>().points;
    // If no level is reached, these four texts are left as they are, and the list below is filled
    // all the same.
    if (const auto reached = Levels()->GetCfgByFriendliness(intimacy)) {
      SetText(ui.levelName, GetLanguageText(reached->Title));
      SetText(ui.level, std::to_string(reached->Level) + GetLanguageText("god_things_level"));
      SetText(ui.value, intimacy);
      SetText(ui.property, GetLanguageText(reached->Property));
    }
    // Collects the addresses of the table's rows, not copies, so ShowLevel reads straight from the
    // config table.
    std::vector<Row<FriendlinessPropertyCfg>> all;
    for (auto& [level, row] : Levels()->GetData()) all.push_back(&row);
    levels_.Open(all);
  }
  // The title, the points needed and the property all take the colour from the config of the row's
  // own level.
  void ShowLevel(Ref<LoopViewPoolCell> cell, const Row<FriendlinessPropertyCfg>& level) {
    auto& row = cell.As<IntimacyPanelCell>()->ui;
    SetTextForColor(row.name, GetLanguageText(level->Title), level->Color);
    SetTextForColor(row.need, level->NeedFriendliness, level->Color);
    SetTextForColor(row.property, GetLanguageText(level->Property), level->Color);
  }
};
REGISTER(IntimacyPanel);

struct TargetNameCellManifest {
  WIDGET(Text, name);
};
class TargetNameCell : public CellOf<TargetNameCellManifest> {};
REGISTER(TargetNameCell);

struct GiveHuaPanelManifest {
  WIDGET(Text, targetName);
  WIDGET(Rect, targetChoice);
  WIDGET(LoopVerticalScrollView, targets, TargetNameCell);
  WIDGET(Text, flowerName);
  WIDGET(Rect, flowerChoice);
  WIDGET(LoopVerticalScrollView, flowers, TargetNameCell);
  WIDGET(Rect, icon);
  WIDGET(Text, itemName);
  WIDGET(Rect, effect);  // flowers fall here after the gift

  WIDGET(Rect, giving);  // shown before the gift; `given` is shown after it
  WIDGET(Text, description);
  WIDGET(Text, closer);
  WIDGET(Rect, given);
  WIDGET(Text, givenDescription);
  WIDGET(Text, givenCloser);

  WIDGET(Rect, typeMark);
  WIDGET(TriggerListener, giveBtn);
  WIDGET(TriggerListener, proposeBtn);
};

// Gives flowers to a friend who is online. Each gift raises the intimacy of the two. If it is high enough, the panel
// offers to propose marriage.
class GiveHuaPanel : public UIBase {
  HANDLER(ShowTargets);
  HANDLER(ShowFlowers);
  HANDLER(ChooseName);
  HANDLER(TellOfFlower);
  HANDLER(TurnType);
  HANDLER(Give);
  HANDLER(Propose);

  GiveHuaPanelManifest ui;
  ListRows<Friends, &Friends::role> targets_;
  // Besides filling the choice, these rows decide what counts as a flower in FirstInBag.
  ListRows<int> flowers_;
  // Changes only together with target_, in Choose, so that the name in the texts and the receiver
  // of the gift are the same friend.
  std::string targetName_;
  int64_t target_ = 0;  // 0: no friend is selected
  // The item id of the chosen flower. OnStart sets it before its name and count are drawn; after
  // that only ChooseFlower changes it.
  int flower_ = 0;

  void Init() override {
    ReadManifest(ui);
    targets_.Use(ui.targets, {this, [](Ref<LoopViewPoolCell> cell, const Friends& who) {
      SetText(cell.As<TargetNameCell>()->ui.name, PlainText(who.name));
    }});
    flowers_.Use(ui.flowers, {this, [](Ref<LoopViewPoolCell> cell, const int& flower) {
      SetText(cell.As<TargetNameCell>()->ui.name, GameItemUtil::GetItemName(flower));
    }});
  }
  void OnCloseEvent() override { OnDestroyEvent(); }
  void OnStart() override {
    // Must come before FirstInBag, which compares the things in the bag with these rows. With no
    // rows yet, it would find nothing and fall back to roses.
    flowers_.Open({Named::FieldFlower, Named::LotusBloom, Named::Roses});
    const auto given = Given<ChooseFlowers>();
    // A requested flower counts only if no friend is given with it. An opening with .flower = 1
    // and a friend's id in .to therefore ignores the 1 and takes the first flower in the bag.
    flower_ = !given.to && given.flower ? given.flower : FirstInBag();
    SetText(ui.flowerName, GameItemUtil::GetItemName(flower_));
    // These are the texts for a gift without a chosen friend. If Choose runs further down,
    // Describe replaces the description with one that names the friend.
    if (GameItemUtil::GetItemMainCfg(flower_)) {
      SetText(ui.description, GameItemUtil::GetLanguageThenFormat("GiveHuaPanel_6", {Closer()}));
      SetText(ui.closer, GameItemUtil::GetLanguageThenFormat("GiveHuaPanel_5", {Closer()}));
    }

    // Only friends who are online at this moment are offered. The list isn't rebuilt while the
    // panel stays open.
    std::vector<Friends> there;
    for (const Friends& who : Friends::Of(MainPlayer()))
      if (who.online == 1) there.push_back(who);
    targets_.Open(there);
    SetCaption(ui.giveBtn, GetLanguageText("GiveHuaPanel_2"));
    // Selects the friend given with the opening. One who isn't in the online list is not selected,
    // and the player has to choose somebody.
    for (const Friends& who : there)
      if (given.to == who.role) Choose(who);
    ShowFlower();
  }
  // FlowersArrived is the answer that switches the panel to its given view. The listener on the
  // bag keeps the shown number of flowers current when the bag changes.
  void Register() override {
    Listen<FlowersArrived>({this, &GiveHuaPanel::OnGiven});
    Listen(VIEW_ID_EQUIP_BAG, {this, &GiveHuaPanel::ShowFlower});
  }

  int FirstInBag() const {  // the first flower in the bag, searched up to the first empty slot
    const auto bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
    for (int place = 1; bag && place < bag->Capacity(); ++place) {
      const Ref<NetObject> thing = bag->GetViewObject(place);
      if (!thing) break;
      const int kind = thing->ConfigID();
      // The order in the bag decides, not the order of the flower list: with a lotus in slot 2 and
      // roses in slot 5, the lotus is chosen.
      if (std::ranges::count(flowers_.Rows(), kind)) return kind;
    }
    // Roses are shown even if the bag has none. Give then refuses, because it counts the flowers
    // again.
    return Named::Roses;
  }
  int Closer() const {  // the intimacy that one flower adds
    const Row<ItemMainCfg> row = GameItemUtil::GetItemMainCfg(flower_);
    // A flower without a config row adds 0, so the texts can be formatted without a check by the
    // caller.
    return row ? row->PropValue : 0;
  }
  void ShowFlower() {
    if (!GameItemUtil::GetItemMainCfg(flower_)) return;
    ShowItem(ui.icon, FindLook(flower_), std::to_string(CountOf(flower_)));
    SetText(ui.itemName, GameItemUtil::GetItemName(flower_));
  }
  // Fills the views before and after the gift with the same texts, so ShowGiven only has to switch
  // between them. Has to run after each change of flower_ or target_, as both go into the
  // sentences.
  void Describe() {
    if (!GameItemUtil::GetItemMainCfg(flower_)) return;
    const std::string closer = GameItemUtil::GetLanguageThenFormat("GiveHuaPanel_5", {Closer()});
    SetText(ui.closer, closer);
    SetText(ui.givenCloser, closer);
    if (!target_) return SetText(ui.description, GameItemUtil::GetLanguageThenFormat("GiveHuaPanel_6", {Closer()}));
    const std::string description =
        GameItemUtil::GetLanguageThenFormat("GiveHuaPanel_1", {PlainText(targetName_), Closer()});
    SetText(ui.description, description);
    SetText(ui.givenDescription, description);
  }

  // With no friend online, a message takes the place of an empty choice.
  void ShowTargets() {
    if (targets_.Rows().empty()) return GameItemUtil::ShowSystemMessageByLanguage("system_92002005");
    SetActive(ui.targetChoice, true);
    targets_.Show();
  }
  // One handler serves the lists of friends and of flowers. It asks both for the tapped row and
  // relies on At giving null for a row that belongs to the other list.
  void ChooseName(int, Ref<Node> row) {
    if (const Friends* who = targets_.At(row)) Choose(*who);
    if (const int* flower = flowers_.At(row)) ChooseFlower(*flower);
  }
  // The id and the name are stored before Describe runs, since it reads both.
  void Choose(const Friends& who) {
    target_ = who.role;
    targetName_ = who.name;
    SetText(ui.targetName, PlainText(targetName_));
    SetActive(ui.targetChoice, false);
    Describe();
  }
  void ShowFlowers() {
    SetActive(ui.flowerChoice, true);
    flowers_.Show();
  }
  // flower_ is stored first, because the icon, the count, the name and the description are all
  // derived from it.
  void ChooseFlower(int flower) {
    flower_ = flower;
    ShowFlower();
    SetText(ui.flowerName, GameItemUtil::GetItemName(flower_));
    SetActive(ui.flowerChoice, false);
    Describe();
  }
  void TellOfFlower() {
    if (flower_ > 0) TipsUtil::OnlyShowTipsByID(flower_);
  }
  void TurnType() { SetActive(ui.typeMark, !ui.typeMark->node->IsActiveSelf()); }

  // Whether ui.given is visible is the panel's only record of its state, and Give reads it back.
  // Switch the two views only here, so that they and the button's caption stay in step.
  void ShowGiven(bool isGiven) {
    SetActive(ui.giving, !isGiven);
    SetActive(ui.given, isGiven);
    SetCaption(ui.giveBtn, GetLanguageText(isGiven ? "GiveHuaPanel_3" : "GiveHuaPanel_2"));
  }
  // The same button has two uses. In the given view it leads back to the choice, stops the falling
  // flowers and refreshes the count; otherwise it sends the gift.
  void Give() {
    if (ui.given->node->IsActiveSelf()) {
      ShowGiven(false);
      StopUIEffect(8000079, ui.effect);
      return ShowFlower();
    }
    if (!target_) return GameItemUtil::ShowSystemMessageByLanguage("system_92002006");
    if (CountOf(flower_) < 1) return GameItemUtil::ShowSystemMessageByLanguage("GiveHuaPanel_4");
    // Sends one flower per tap. The view doesn't change yet: that waits for FlowersArrived in
    // OnGiven, so a gift that the server refuses isn't shown as given.
    Send(HonourFriend{.role = target_, .flower = flower_, .count = 1});
  }
  void OnGiven(const FlowersArrived& flowers) {
    if (flowers.way == FlowersArrived::Received) return;  // somebody else has given flowers to the player
    // The comparison below is strict: an intimacy of 519 doesn't offer the proposal yet, 520 does.
    constexpr int closeEnough = 519;
    ShowGiven(true);
    PlayUIEffect(8000079, ui.effect, SortTypeEnum::FRONT, true);
    // Looks the friend up again by id, to use the intimacy in the records now and not the one from
    // when the friend was chosen. If the friend is no longer found, the proposal is hidden.
    const auto known = Friends::Find(MainPlayer(), &Friends::role, target_);
    SetActive(ui.proposeBtn, known && known->intimacy > closeEnough);
  }
  void Propose() {
    OnDestroyEvent();
    OpenPanel("MarriageSelectPanel");
    OpenPanel("MarryMeetPanel");
  }
};
REGISTER(GiveHuaPanel);

// Shows flowers that a friend has given to the player.
struct ReceivingFlowersPanelManifest {
  WIDGET(TriggerListener, kissBtn);
};
// Lets the player answer a gift with a kiss, at most once per opening, or with flowers. giver_ is
// both the address of the kiss and the guard against a second one.
class ReceivingFlowersPanel : public UIBase {
  HANDLER(ReturnKiss);
  HANDLER(GiveBack);
  ReceivingFlowersPanelManifest ui;
  int64_t giver_ = 0;  // 0: the player has thanked the friend

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    giver_ = Given<ReceiveFlowers>().giver;
    SetGrey(ui.kissBtn, false);
  }
  void ReturnKiss() {
    if (!giver_) return;
    SetGrey(ui.kissBtn, true);
    // The exchange puts the old id into the message and leaves 0 behind. With giver 42, the first
    // tap sends 42, and a second one stops at the check above.
    Send(HonourFriend{.way = HonourFriend::Kiss, .role = std::exchange(giver_, 0)});
  }
  // The giver isn't passed on, so the player chooses the friend in the panel that opens.
  void GiveBack() {
    Close();
    OpenPanel("GiveHuaPanel");
  }
};
REGISTER(ReceivingFlowersPanel);
