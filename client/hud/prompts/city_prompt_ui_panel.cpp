// To suggest something beside the fight buttons, such as using an item: CallPanel("CityPromptUIPanel", "ShowItem",
// {item})
#include "core/config/system_cfg.h"
#include "hud/prompts/better_equipment.h"
#include "hud/prompts/prompt_answers.h"
#include "net/cross_controller.h"
#include "net/things_in.h"
#include "play/state/scene_data_manager.h"
#include "properties/fishing.h"
#include "records/daily.h"
#include "services/open_functions.h"
#include "tables/boss_info.h"
#include "tables/daily_activities.h"
#include "tables/item_kinds.h"
#include "tables/items.h"
#include "tables/npcs.h"
#include "things/bag_requests.h"
#include "things/gear_values.h"
#include "things/things.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/openings/bag.h"
#include "ui/openings/forge.h"
#include "ui/panel.h"

struct CityPromptUIPanelManifest {
  WIDGET(Rect, promitTransform);  // the frame
  WIDGET(TriggerListener, confirmButton);
  WIDGET(TriggerListener, closeButton);
  WIDGET(Text, confirmButtonText);
  WIDGET(Text, topText);
  WIDGET(Rect, backpackIcon);
  WIDGET(SImage, itemIcon);
  WIDGET(SImage, itemFrame);
  WIDGET(SImage, itemBg);
  WIDGET(Text, nameText);
  WIDGET(Text, numberText);
  WIDGET(Rect, up);           // shown if the piece is better than the worn one
  WIDGET(Rect, m_equipStar);  // a child for each star
  WIDGET(Text, rankText);
};

// Suggestions, one at a time: wear this piece, use that item, an activity has begun, a boss comes, potions are used up.
// The others wait, and are kept when the scene changes. Equipment and items confirm themselves after five seconds.
class CityPromptUIPanel : public UIBase {
  static constexpr float Waiting = 5;  // seconds until a suggestion confirms itself

  CityPromptUIPanelManifest ui;
  Ref<NetObject> player_;
  std::vector<IetmPrompt> showList_;  // the first one is shown
  std::vector<Ref<NetObject>> EquipWait_;  // new pieces whose grade the server hasn't sent yet
  bool isShow_ = false;  // a suggestion is being handled; its frame may be hidden
  bool countsEquipment_ = false, countsItem_ = false;  // a countdown runs, for equipment or for an item
  float countTime_ = Waiting;
  int rankLevel_ = 0;  // pieces of this rank or higher never confirm themselves
  Ref<NetObject> curNetobj_;  // a piece that the player can't wear yet, and looks at

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.confirmButton, {this, [this] { OnConfirmClick(); }});
    SetBtnClick(ui.closeButton, {this, [this] { OnCloseClick(); }});
    rankLevel_ = ParseInt(SystemValue("AutoEquip", "EquipLevel"));
  }
  void OnStart() override {
    player_ = MainPlayer();
    showList_.clear();
    EquipWait_.clear();
    Hide();
    const Ref<NetView> surplus = NetObjectManager::GetView(VIEW_ID_SURPLUS_BAG);
    if (surplus && surplus->ChildCount() > 0) ShowPlusBackpack();
  }
  void Register() override {
    for (auto view : {VIEW_ID_EQUIP_BAG, VIEW_ID_EQUIP, VIEW_ID_WEAPON_BOX})
      Listen(view, {this, &CityPromptUIPanel::OnAmount});
  }
  void Destroy() override {
    if (player_ && SceneDataManager::Existing())
      SceneDataManager::SaveCityPromptUIPanelData(showList_, player_->Get(prop::RGuid));
  }

  void OnUpdate() override {
    if (!MainPlayer()) return;  // the scene is changing
    const auto comparable = std::ranges::stable_partition(EquipWait_, std::not_fn(&BetterEquipment::IsComparable));
    const std::vector<Ref<NetObject>> come(comparable.begin(), comparable.end());
    EquipWait_.erase(comparable.begin(), comparable.end());
    for (auto& piece : come) Guarded([&] { GetEquipList(piece); });
    if (!isShow_ && !showList_.empty()) {
      isShow_ = true;
      ShowBasicUI();
    }
    if (IsFirst(PromitType::Boss) && IsOver(showList_[0])) ShowBasicUI();
    if (countsEquipment_ && IsFirst(PromitType::Equip)) CountEquip();
    if (countsItem_) CountItem();
  }
  void CountEquip() {
    if (FindLook(showList_[0].equip).rank >= rankLevel_) {  // the player must confirm it
      countsEquipment_ = false;
      countTime_ = Waiting;
      return;
    }
    countTime_ -= FrameClock::FrameTime();
    SetText(ui.confirmButtonText,
        GetLanguageText("Tips_9") + GameItemUtil::GetLanguageThenFormat("BuffTime", {std::max(0, int(countTime_))}));
    if (countTime_ > 0) return;
    countsEquipment_ = false;
    AnswerFirst();
  }
  void CountItem() {
    countTime_ -= FrameClock::FrameTime();
    SetLanguageTextFormat(
        ui.confirmButtonText, "PanelTextTools_96", {Format("({0}s)", {std::max(0, int(countTime_))})});
    if (countTime_ > 0) return;
    countTime_ = Waiting;
    countsItem_ = false;
    OnConfirmClick();
  }

  // ---- the list of suggestions

  bool IsFirst(PromitType type) const { return !showList_.empty() && showList_[0].promitType == type; }
  auto Find(PromitType type, int id = 0) {
    return std::ranges::find_if(
        showList_, [=](const IetmPrompt& prompt) { return prompt.promitType == type && prompt.ID == id; });
  }
  void Remove(std::vector<IetmPrompt>::iterator prompt) {
    if (prompt == showList_.end()) return;
    const bool isFirst = prompt == showList_.begin();
    showList_.erase(prompt);
    if (isFirst) ShowNext();
  }
  void ShowNext() {
    countTime_ = Waiting;
    if (showList_.empty()) Hide();
    else ShowBasicUI();
  }
  void Hide() {
    isShow_ = countsEquipment_ = countsItem_ = false;
    countTime_ = Waiting;
    SetActive(ui.promitTransform, false);
  }

  // ---- the look of a suggestion

  static int64_t NextAppearance(int rule) {
    const auto known = SceneDataManager::m_nextTime(rule);
    return known ? known->nextTime : 0;
  }
  // The item is gone, the player wears a better piece by now, or somebody has defeated the boss.
  static bool IsOver(const IetmPrompt& prompt) {
    if (prompt.promitType == PromitType::ItemUse) return CountOf(prompt.ID, VIEW_ID_EQUIP_BAG) == 0;
    if (prompt.promitType == PromitType::Boss) return NextAppearance(prompt.ID) > prompt.returns;
    return prompt.promitType == PromitType::Equip &&
        (BagRequests::PlaceOf(prompt.equip) < 1 || !BetterEquipment::IsBetter(prompt.equip));
  }
  void ShowBasicUI() {
    countsEquipment_ = countsItem_ =
        false;  // a countdown ends with its suggestion, because the next one may cost money
    while (!showList_.empty() && IsOver(showList_[0])) {
      showList_.erase(showList_.begin());
      countTime_ = Waiting;
    }
    if (showList_.empty()) return Hide();
    if (CrossControllerManager::CrossHide(Ref<Node>(ui.promitTransform->node))) return;
    const IetmPrompt prompt = showList_[0];
    const auto item = GameItemUtil::GetItemMainCfg(prompt.ID);
    const bool isForHim = !item || player_->Get(prop::Level) >= item->NeedLevel;
    SetActive(ui.promitTransform, isForHim);
    if (!isForHim) return;  // hidden until the list changes
    ShowQuality(ui.itemBg, ui.itemFrame, -1);
    switch (prompt.promitType) {
      case PromitType::BackPack: Say("normal_ui_01", "Button_tips_11"); break;
      case PromitType::Equip: ShowPiece(prompt); break;
      case PromitType::Activity: ShowActivity(prompt.ID); break;
      case PromitType::ItemUse:
        Say("", item && item->Popup == 2 ? "Button_tips_20" : "Button_tips_1");
        ShowThing(FindLook(prompt.ID), prompt.ID);
        SetText(ui.numberText, CountOf(prompt.ID, VIEW_ID_EQUIP_BAG));
        countsItem_ = item && item->UseNeedGold <= 0;  // if using it costs gold, the player must confirm it
        break;
      case PromitType::Boss: ShowBoss(prompt.ID); break;
      case PromitType::Medicine:
        Say("normal_ui_04", "normal_ui_05");
        ShowThing(FindLook(prompt.ID));
        break;
    }
    const bool isPiece = prompt.promitType == PromitType::Equip, isBag = prompt.promitType == PromitType::BackPack;
    SetActive(ui.up, isPiece);
    SetActive(ui.m_equipStar, isPiece);
    SetActive(ui.backpackIcon, isBag);
    SetActive(ui.itemIcon, !isBag);
    for (const Ref<Text>& line : {ui.topText, ui.nameText}) SetActive(line, line && !line->text->empty());
  }
  // Sets the small line and the button's text from language keys. All other texts are emptied.
  void Say(std::string_view line, std::string_view answer) {
    SetText(ui.topText, GetLanguageText(line));
    SetText(ui.confirmButtonText, GetLanguageText(answer));
    SetText(ui.nameText, "");
    SetText(ui.numberText, "");
    SetEquipRankNum(ui.rankText, 0);
  }
  void ShowThing(const ItemLook& look, int named = 0) {
    FillSlot({ui.itemIcon, ui.itemBg, ui.itemFrame, {}, ui.rankText, ui.m_equipStar}, look);
    if (named != 0) SetTextForColor(ui.nameText, GetLanguageText(Format("name_{0}", {named})), look.color);
  }
  void ShowPiece(const IetmPrompt& prompt) {
    Say("normal_ui_02", prompt.equipType == Equip_Type::See ? "Tips_10" : "Tips_9");
    ShowThing(FindLook(prompt.equip), prompt.ID);
    countsEquipment_ = true;
  }
  void ShowActivity(int id) {
    const Row<ActiveTimeCfg> activity = FindDailyEvent(id);
    Say(activity ? Format("event_active_time_{0}", {activity->Type}) : "", "stringui_13");
    SetPhoto(ui.itemIcon, activity ? activity->Photo : "");
    Send(CloseEventNotice{id});
  }
  void ShowBoss(int rule) {
    const Ref<BossInfo> boss = BossInfo::CreateBossInfo(FindRule(rule));
    const Row<NpcCfg> row = boss ? FindNpc(boss->BossConfigID()) : nullptr;
    Say("prompt_boss", "stringui_13");
    SetText(ui.nameText, boss ? GetLanguageText(Format("name_{0}", {boss->BossConfigID()})) : "");
    SetPhoto(ui.itemIcon, row && !row->NpcPhoto.empty() ? row->NpcPhoto : "bosses");
  }

  // ---- the player's answer

  void OnConfirmClick() {
    if (showList_.empty()) return;
    if (player_->Get(prop::StartGoFishingTime) > 0)
      return GameItemUtil::ShowSystemMessageByLanguage("fish_condition_124");
    if (IsFirst(PromitType::BackPack)) {  // the suggestion stays until those items are gone
      OpenPanel("TemporarilyBackpackPanel");
      return;
    }
    AnswerFirst();
  }
  void AnswerFirst() {
    const IetmPrompt prompt = showList_[0];
    showList_.erase(showList_.begin());
    if (prompt.promitType == PromitType::Equip && prompt.equipType == Equip_Type::See) curNetobj_ = prompt.equip;
    PromptAnswers::Confirm(prompt);
    ShowNext();
  }
  void OnCloseClick() {
    constexpr int beginner = 200;  // up to this level, closing the last offer still puts the piece on
    if (showList_.empty()) return;
    const IetmPrompt prompt = showList_[0];
    const bool isLast = showList_.size() == 1;
    Remove(showList_.begin());
    if (isLast && player_->Get(prop::Level) <= beginner && prompt.promitType == PromitType::Equip &&
        prompt.equipType == Equip_Type::Wear)
      PromptAnswers::Wear(prompt);
  }
  HANDLER(ShowRiseEquipTips);  // a tap on the picture
  void ShowRiseEquipTips() {
    if (IsFirst(PromitType::Equip)) TipsUtil::OnlyShowTipsByNetObj(showList_[0].equip);
    else if (IsFirst(PromitType::ItemUse) || IsFirst(PromitType::Medicine)) TipsUtil::OnlyShowTipsByID(showList_[0].ID);
  }

  // ---- suggestions from other panels

  static int ItemOf(const Variant& rowOrId) {  // reads a row of the items' table, or an ID; 0: neither
    auto row = rowOrId.GetObject<Box<Row<ItemMainCfg>>>();
    return row && row->value ? row->value->ID : rowOrId.GetInt();
  }
  OPERATION(ShowBossTip);
  OPERATION(ShowPlusBackpack);  // some items didn't fit into the bag
  OPERATION(ShowDrag);  // the potion `drug` is used up; a row of the items' table, or an ID
  OPERATION(ShowItem);  // suggests to use an item, given in the same way
  OPERATION(PutOnSellCallback);  // puts the piece that the player looks at up for sale
  OPERATION(RestorePromptData);
  void ShowBossTip(Ref<BossInfo> boss) {
    if (!boss || !boss->Rule()) return;
    const int id = boss->Rule()->ID;
    showList_.push_back({.promitType = PromitType::Boss, .ID = id, .returns = NextAppearance(id)});
  }
  void ShowPlusBackpack() {
    if (Find(PromitType::BackPack) == showList_.end()) showList_.push_back({});
  }
  void ShowDrag(const Variant& drug) {
    const int item = ItemOf(drug);
    if (item != 0 && showList_.empty()) showList_.push_back({.promitType = PromitType::Medicine, .ID = item});
  }
  void ShowItem(const Variant& thing) {
    if (const int item = ItemOf(thing)) showList_.push_back({.promitType = PromitType::ItemUse, .ID = item});
  }
  void PutOnSellCallback() {
    constexpr int selling = 33;
    const int slot = BagRequests::PlaceOf(curNetobj_);
    if (slot > 0 && ButtonControllerManager::CheckFunctionOpenByID(selling, true))
      OpenPanel(OfferForSale{.thing = curNetobj_, .slot = slot});
  }
  void RestorePromptData(Ref<IetmPrompts> saved) {  // suggestions saved from the last scene
    if (!saved) return;
    for (IetmPrompt prompt : saved->value) {
      if (prompt.equip && BagRequests::PlaceOf(prompt.equip) == 0) prompt.equip = SamePiece(prompt.equip);
      if (prompt.promitType != PromitType::Equip || prompt.equip) showList_.push_back(prompt);
    }
  }
  // The same piece after a reconnect, when all items are new objects.
  static Ref<NetObject> SamePiece(const Ref<NetObject>& before) {
    const auto pieces = ThingsIn(VIEW_ID_EQUIP_BAG, [&](const Ref<NetObject>& piece) {
      return piece->ConfigID() == before->ConfigID() && GradeOf(piece) == GradeOf(before);
    });
    return pieces.empty() ? nullptr : pieces.front();
  }
  OPERATION(Offers);  // for scripts: the kinds of all suggestions, in order
  std::string Offers() const {
    std::string kinds;
    for (const IetmPrompt& prompt : showList_)
      kinds += (kinds.empty() ? "" : ", ") + std::string(NameOf(prompt.promitType));
    return kinds;
  }

  // ---- bags and activities

  void OnAmount() {  // the suggestion may be over, or have another number
    if (isShow_ && (IsFirst(PromitType::ItemUse) || IsFirst(PromitType::Equip))) ShowBasicUI();
  }
  OPERATION(SurplusBagViewChange);  // arguments as from a view: view, change, slot, other slot, item
  OPERATION(EquipBagViewChange);
  OPERATION(OnActiveTimeChange);  // arguments as from a record: player, record, change, row, column, old value
  void SurplusBagViewChange(Ref<NetView> view, NetViewChangeTypes change) {
    if (change == NetViewChangeTypes::Add) ShowPlusBackpack();
    if (change != NetViewChangeTypes::Remove || !view || view->ChildCount() > 0) return;
    std::erase_if(showList_, [](const IetmPrompt& prompt) { return prompt.promitType == PromitType::BackPack; });
    ShowNext();
  }
  void EquipBagViewChange(Ref<NetView>, NetViewChangeTypes change, int, int, Ref<NetObject> thing) {
    if (!thing) return;
    const int id = thing->ConfigID();
    if (change == NetViewChangeTypes::Remove) {
      std::erase(EquipWait_, thing);
      // The same piece, not just one of the same kind.
      Remove(std::ranges::find_if(showList_, [&](const IetmPrompt& prompt) {
        return prompt.promitType == PromitType::Equip ? prompt.equip == thing : prompt.ID == id;
      }));
    }
    if (change != NetViewChangeTypes::Add) return;
    if (BetterEquipment::IsForPlayer(thing) && thing->Get(prop::Grade) <= 0) EquipWait_.push_back(thing);
    constexpr int firstPieces[] = {20110201, 20120201, 20130201}, guide = 20013;
    const auto item = GameItemUtil::GetItemMainCfg(id);
    if (item && item->Popup != 0 &&
        (item->Type == ItemKinds::Batch || item->Type == ItemKinds::Title || item->PropName == "OffLineTime"))
      showList_.push_back({.promitType = PromitType::ItemUse, .ID = id});
    else if (std::ranges::count(firstPieces, id) && player_->Get(prop::GuideID) == guide)
      OpenPanel(OfferBetterGear{.piece = thing});
  }
  void GetEquipList(const Ref<NetObject>& piece) {  // offers `piece` if it is better than the worn one
    if (!BetterEquipment::IsBetter(piece)) return;
    const IetmPrompt prompt{PromitType::Equip, piece->ConfigID(), piece, BetterEquipment::ButtonFor(piece)};
    if (BetterEquipment::WornLike(piece)) {  // offers only the best piece for each slot
      const auto rival = std::ranges::find_if(showList_, [&](const IetmPrompt& other) {
        return other.promitType == PromitType::Equip &&
            other.equip->Get(prop::EquipType) == piece->Get(prop::EquipType);
      });
      if (rival != showList_.end() && rival->equip->Get(prop::Grade) >= piece->Get(prop::Grade)) return;
      Remove(rival);
    }
    showList_.push_back(prompt);
  }

  void OnActiveTimeChange(Ref<NetObject> player, const std::string&, int, int row) {
    constexpr int fishing = 23;
    const DailyEvents its = DailyEvents::Of(player)[row];
    const Row<ActiveTimeCfg> activity = FindDailyEvent(its.event);
    if (!activity || (activity->Type == fishing && GetPanel("FishingPanel")) ||
        player->Get(prop::Level) < activity->NeedLevel)
      return;
    const auto known = Find(PromitType::Activity, its.event);
    if (known != showList_.end()) {
      if (its.flag != 0) Remove(known);
    } else if (its.flag == 0 && its.told == 0) {
      showList_.push_back({.promitType = PromitType::Activity, .ID = its.event});
    }
  }
};
REGISTER(CityPromptUIPanel);
