// To suggest something beside the fight buttons, use this, wear that: CallPanel("CityPromptUIPanel", "ShowItem",
// {item})
#include <set>

#include "core/texts/markup.h"
#include "hud/fight/in_contest.h"
#include "hud/prompts/better_equipment.h"
#include "hud/prompts/kept_chest.h"
#include "hud/prompts/known_gear.h"
#include "hud/prompts/medicine_offer.h"
#include "hud/prompts/prompt_actions.h"
#include "hud/prompts/prompt_rules.h"
#include "net/cross_controller.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "platform/widgets/canvas.h"
#include "platform/widgets/unmeant_taps.h"
#include "play/state/scene_data_manager.h"
#include "records/daily.h"
#include "services/open_functions.h"
#include "tables/boss_info.h"
#include "tables/daily_activities.h"
#include "tables/npcs.h"
#include "tables/shops.h"
#include "things/things.h"
#include "ui/items/tips_util.h"
#include "ui/look/narrow_layout.h"
#include "ui/panel.h"
#include "ui/panels/main_panels.h"
#include "ui/panels/turns.h"
#include "ui/text/time_left.h"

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
  WIDGET(Rect, up);           // better than what he wears
  WIDGET(Rect, m_equipStar);  // a child for each star
  WIDGET(Text, rankText);
};

// One suggestion at a time: put this on, use that, an activity has begun, a boss comes or has left something, drugs are
// out. The others wait behind it, the more urgent ones first, also over a change of the scene.
// Equipment that he can wear and things confirm themselves after five seconds, unless that would open a window under
// his fingers.
class CityPromptUIPanel : public UIBase {
  static constexpr float waiting = 5;  // seconds

  CityPromptUIPanelManifest ui;
  Ref<NetObject> m_player = MainPlayer();
  Ref<NetView> m_surplusBagView;
  std::vector<IetmPrompt> showList;
  bool isShow = false;    // the first one has had its turn
  bool counts = false;    // it confirms itself, as is seen
  float countTime = waiting;
  double nextLook = 0;    // through his bag

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.confirmButton, {this, &CityPromptUIPanel::OnConfirmClick});
    SetBtnClick(ui.closeButton, {this, &CityPromptUIPanel::OnCloseClick});
  }
  void OnStart() override {
    m_surplusBagView = NetObjectManager::GetView(VIEW_ID_SURPLUS_BAG);
    showList.clear();
    isShow = counts = false;
    constexpr double arrival = 3;  // his things have come by then
    nextLook = FrameClock::Now() + arrival;
    SetActive(ui.promitTransform, false);
    if (m_surplusBagView && m_surplusBagView->ChildCount() > 0) ShowPlusBackpack();
  }
  void Register() override {
    Listen(VIEW_ID_EQUIP_BAG, {this, &CityPromptUIPanel::OnAmounts});
    for (auto& [id, item] : ConfigManager::Get<ItemMainCfgLoader>()->GetData())
      if (PromptRules::AsksToBeUsed(item)) {
        amounts_[id] = CountOf(id, VIEW_ID_EQUIP_BAG);
        Listen(VIEW_ID_EQUIP_BAG, id, {this, [this, id] { OnAmountOf(id); }});
      }
    for (auto worn : {VIEW_ID_EQUIP, VIEW_ID_WEAPON_BOX})  // he may take it off again before this is seen
      Listen(worn, {this, [] { KnownGear::AddWorn(); }});
    for (const char* ratio : {"HPRatio", "MPRatio"})
      Listen(m_player, ratio, {this, [this] { MedicineOffer::AskAgain(*m_player); }});
    Listen(GameEventTypes::EntityCreated, {this, [this](GameEventTypes, QuickVarList& args) {
      const auto [created] = ArgumentsAs<Ref<BaseEntity>>(args);
      const IetmPrompt chest{PromitType::Chest, KeptChest::BossOf(created)};
      if (chest.ID != 0 && std::ranges::count(showList, chest) == 0) showList.push_back(chest);
    }});
  }
  void Destroy() override {
    std::erase_if(showList, [](auto& prompt) { return prompt.promitType == PromitType::Equip; });  // found again there
    if (m_player && SceneDataManager::Existing())
      SceneDataManager::SaveCityPromptUIPanelData(showList, m_player->GetPropLong("RGuid"));
  }

  void OnUpdate() override {
    if (!MainPlayer()) return;  // on his way to another scene
    if (FrameClock::Now() >= nextLook) LookForGear();
    BringForward();
    if (isShow && !showList.empty() && !PromptRules::IsStillMeant(showList[0])) RemoveAt(0);
    if (MustWait() != waits) ShowBasicUI();
    if (waits) return;
    if (showList.empty()) return;
    if (!isShow || counts != PromptRules::ConfirmsItself(showList[0])) ShowFirst();
    if (!counts) return;
    countTime -= FrameClock::FrameTime();
    if (countTime <= 0) return OnConfirmClick(0, nullptr);
    if (const int left = int(countTime) + 1; left != shownSeconds) ShowCountdown(left);
  }
  int shownSeconds = 0;
  bool waits = false;  // for its turn
  bool MustWait() const {
    if (ui.promitTransform && CrossControllerManager::CrossHide(Ref<Node>(ui.promitTransform->node))) return true;
    if (showList.empty()) return false;
    const bool isUrgent = showList[0].promitType == PromitType::Medicine && IsInAFight();  // it waits for no turn
    return isUrgent ? GameItemUtil::IsChoosingWhatToDo() : !Turns::Has(Turn::Offer, this);
  }

  // ---- the list

  bool Has(PromitType kind) const { return std::ranges::count(showList, kind, &IetmPrompt::promitType) > 0; }
  void ShowFirst() {  // a new one
    countTime = waiting;
    shownSeconds = 0;
    ShowBasicUI();
  }
  void Change(size_t place, const auto& change) {  // the list, there
    const Ref<Rect> card = ui.promitTransform;
    const bool isSeen = place == 0 && card && card->node->IsActive();
    const Box2 area = isSeen ? ScreenArea(*card) : Box2{};
    change();
    if (place == 0) ShowFirst();
    if (isSeen) RestWhere(area);
  }
  void RemoveAt(size_t place) {
    Change(place, [&] { showList.erase(showList.begin() + long(place)); });
  }
  void BringForward() {
    const auto first = std::ranges::min_element(showList, {}, PromptRules::UrgencyOf);
    if (first == showList.begin() || first == showList.end()) return;
    Change(0, [&] { std::rotate(showList.begin(), first, first + 1); });
  }
  // It may have gone just before the finger came. The next one is closed sooner than accepted: that costs nothing.
  void RestWhere(const Box2& card) {
    constexpr float late = 1;  // second
    if (!ui.promitTransform->node->IsActive()) return UnmeantTaps::IgnoreIn(card, late);
    UnmeantTaps::IgnoreIn(ScreenArea(*ui.confirmButton->node->GetRect()), late);
    UnmeantTaps::IgnoreOn(ui.closeButton->node);
  }
  void RemoveIf(auto fits) {
    auto found = std::ranges::find_if(showList, fits);
    if (found != showList.end()) RemoveAt(size_t(found - showList.begin()));
  }
  void LookForGear() {
    nextLook = FrameClock::Now() + 1;
    const IetmPrompt first = showList.empty() ? IetmPrompt{} : showList[0];
    BetterEquipment::LookThroughBag(showList);
    if (first.equip && showList[0] != first) ShowFirst();
  }

  // ---- what is seen

  void ShowBasicUI() {
    waits = MustWait();
    if (waits) return SetActive(ui.promitTransform, false);
    // What he has no use for any more is dropped, and its countdown with it: that wasn't for the next one.
    while (!showList.empty() && !PromptRules::IsStillMeant(showList[0])) {
      showList.erase(showList.begin());
      countTime = waiting;
    }
    std::ranges::stable_partition(showList, std::not_fn(PromptRules::IsOfNoUseYet));
    isShow = !showList.empty() && !PromptRules::IsOfNoUseYet(showList[0]);
    counts = isShow && PromptRules::ConfirmsItself(showList[0]);
    if (!isShow) return SetActive(ui.promitTransform, false);
    const IetmPrompt& prompt = showList[0];
    auto item = GameItemUtil::GetItemMainCfg(prompt.ID);
    SetActive(ui.promitTransform, true);
    const bool isEquip = prompt.promitType == PromitType::Equip, isBag = prompt.promitType == PromitType::BackPack;
    SetActive(ui.up, isEquip);
    SetActive(ui.m_equipStar, isEquip);
    SetActive(ui.backpackIcon, isBag);
    SetActive(ui.itemIcon, !isBag);
    SetText(ui.nameText, "");
    SetText(ui.numberText, "");
    SetEquipRankNum(ui.rankText, 0);
    SetPhoto(ui.itemBg, "quality_bg");
    switch (prompt.promitType) {
      case PromitType::BackPack:
        ShowWords("normal_ui_01", "Button_tips_11");
        SetPhoto(ui.itemFrame, "quality_frame");
        break;
      case PromitType::Equip: ShowPiece(prompt); break;
      case PromitType::Activity: ShowActivity(prompt.ID); break;
      case PromitType::ItemUse: ShowItemUse(prompt.ID, item); break;
      case PromitType::Boss: ShowBoss(prompt.ID); break;
      case PromitType::Medicine: ShowMedicine(prompt.ID); break;
      case PromitType::Chest: ShowChest(prompt.ID); break;
    }
    const bool hasName = ui.nameText && !ui.nameText->Caption().empty();
    SetActive(ui.nameText, hasName);  // the words below have its room
    // On a small screen the name has theirs, and elsewhere a long one.
    const bool isLong = hasName && ui.nameText->PreferredWidth() > ui.nameText->node->Parent()->GetRect()->Width();
    SetActive(ui.topText, !hasName || (!isLong && !LeavesLittleRoom(this, &CityPromptUIPanel::ShowBasicUI)));
  }
  void ShowWords(std::string_view top, std::string_view confirm) {
    SetText(ui.topText, top.empty() ? "" : GameItemUtil::GetLanguage(top));
    if (!confirm.empty()) SetText(ui.confirmButtonText, GameItemUtil::GetLanguage(confirm));
  }
  void ShowLook(const ItemLook& look) {
    SetPhoto(ui.itemIcon, look.photo);
    SetPhoto(ui.itemFrame, Format("quality_{0}", {std::max(1, look.color)}));
    SetPhoto(ui.itemBg, Format("quality_bg_{0}", {std::max(1, look.color)}));
  }
  void ShowSign(const std::string& photo) {  // signs are light: they need a dark ground
    SetPhoto(ui.itemFrame, "quality_1");
    SetPhoto(ui.itemBg, "quality_bg_1");
    SetPhoto(ui.itemIcon, photo);
  }
  void ShowPiece(const IetmPrompt& prompt) {
    const ItemLook look = FindLook(prompt.equip);
    ShowWords("normal_ui_02", prompt.equipType == Equip_Type::See ? "Tips_10" : "Tips_9");
    ShowLook(look);
    SetTextForColor(ui.nameText, GameItemUtil::GetLanguage(Format("name_{0}", {prompt.ID})), look.color);
    SetEquipRankNum(ui.rankText, look.rank);
    int star = 0;
    if (ui.m_equipStar) for (auto& mark : ui.m_equipStar->node->Children()) mark->SetActive(star++ < look.star);
  }
  void ShowActivity(int id) {
    Row<ActiveTimeCfg> activity = FindDailyEvent(id);
    ShowWords(activity ? Format("event_active_time_{0}", {activity->Type}) : "", "stringui_13");
    ShowSign(activity ? activity->Photo : "");
    Send(CloseEventNotice{id});
    toldOf.insert(id);
  }
  void ShowItemUse(int id, Row<ItemMainCfg> item) {
    const int popup = item ? item->Popup : 0;
    ShowWords("", popup == 2 ? "Button_tips_20" : popup >= 1 && popup <= 4 ? "Button_tips_1" : "");
    const ItemLook look = FindLook(id);
    ShowLook(look);
    SetTextForColor(ui.nameText, GameItemUtil::GetLanguage(Format("name_{0}", {id})), look.color);
    SetText(ui.numberText, CountOf(id));
  }
  void ShowBoss(int rule) {
    Ref<BossInfo> boss = BossInfo::CreateBossInfo(FindRule(rule));
    Row<NpcCfg> row = boss ? FindNpc(boss->BossConfigID()) : nullptr;
    ShowWords("prompt_boss", "stringui_13");
    SetText(ui.nameText, boss ? GameItemUtil::GetLanguage(Format("name_{0}", {boss->BossConfigID()})) : "");
    ShowSign(row && !row->NpcPhoto.empty() ? row->NpcPhoto : "bosses");
  }
  void ShowChest(int boss) {
    ShowWords("", "Tips_10");
    ShowSign("chest");
    ShowTimeLeft(ui.topText, KeptChest::EndOf(boss),
        {.onOver = {this, [this, boss] { if (KeptChest::IsThere(boss)) ShowChest(boss); }},  // the next one's
            .write = [](int64_t left) { return GameItemUtil::GetLanguageThenFormat("prompt_chest", {left}); }});
  }
  void ShowMedicine(int id) {
    ShowWords("normal_ui_04", "normal_ui_05");
    ShowLook(FindLook(id));
    auto offer = ConfigManager::Get<BackShopCfgLoader>()->GetStoreID(id);
    if (!offer) return;
    SetText(ui.nameText,
        GameItemUtil::GetLanguageThenFormat("medicine_price",
            {offer->Number, offer->Number * offer->SellValue, Markup(GameItemUtil::GetItemName(-offer->CapitalType))}));
    SetText(ui.numberText, offer->Number);
    constexpr float read = 1;  // second: it comes by itself, where others cost nothing
    if (medicine.IsNew()) UnmeantTaps::IgnoreOn(ui.confirmButton->node, read);
  }
  void ShowCountdown(int seconds) {
    shownSeconds = seconds;
    if (showList[0].promitType == PromitType::ItemUse)
      return SetLanguageTextFormat(ui.confirmButtonText, "PanelTextTools_96", {Format("({0}s)", {seconds})});
    SetText(ui.confirmButtonText,
        GameItemUtil::GetLanguage("Tips_9") + " " + GameItemUtil::GetLanguageThenFormat("prompt_seconds", {seconds}));
  }

  // ---- what the player says

  void OnConfirmClick(int, Ref<Node>) {
    if (showList.empty()) return;
    if (m_player->GetPropLong("StartGoFishingTime") > 0)
      return GameItemUtil::ShowSystemMessageByLanguage("fish_condition_124");
    const IetmPrompt prompt = showList[0];
    // the offer to empty the left-over bag stays until that is empty
    if (prompt.promitType == PromitType::BackPack) {
      OpenPanel("TemporarilyBackpackPanel");
      return;
    }
    if (prompt.equip) KnownGear::AddOnceHeard(prompt.equip);
    RemoveAt(0);
    switch (prompt.promitType) {
      case PromitType::Equip: PromptActions::Wear(prompt); break;
      case PromitType::Activity: PromptActions::StartActivity(prompt.ID); break;
      case PromitType::ItemUse: PromptActions::UseItem(prompt.ID); break;
      case PromitType::Boss: PromptActions::WalkToBoss(prompt.ID); break;
      case PromitType::Medicine: medicine.Buy(prompt.ID); break;
      case PromitType::Chest: KeptChest::Open(prompt.ID); break;
      default: break;
    }
  }

  // Beginners wear the last piece that is offered all the same.
  void OnCloseClick(int, Ref<Node>) {
    constexpr int beginner = 200;
    if (showList.empty()) return;
    const IetmPrompt prompt = showList[0];
    if (prompt.promitType == PromitType::Medicine) MedicineOffer::Decline(prompt.ID);
    if (prompt.equip) KnownGear::Add(prompt.equip);
    RemoveAt(0);
    if (showList.empty() && m_player->GetPropInt("Level") <= beginner && prompt.promitType == PromitType::Equip &&
        prompt.equipType == Equip_Type::Wear && PromptRules::LeavesNoWork(prompt))
      PromptActions::Wear(prompt);
  }

  HANDLER(ShowRiseEquipTips);
  void ShowRiseEquipTips(int, Ref<Node>) {
    if (showList.empty()) return;
    const IetmPrompt& prompt = showList[0];
    if (prompt.promitType == PromitType::Equip) TipsUtil::OnlyShowTipsByNetObj(prompt.equip);
    if (prompt.promitType == PromitType::ItemUse || prompt.promitType == PromitType::Medicine)
      TipsUtil::OnlyShowTipsByID(prompt.ID);
  }

  // Offers the player's piece on the market.
  OPERATION(PutOnSellCallback);
  void PutOnSellCallback(Ref<NetObject> piece) {
    constexpr int selling = 33;
    Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
    const int slot = bag && piece ? bag->IndexOf(piece) : -1;
    if (slot > 0 && ButtonControllerManager::CheckFunctionOpenByID(selling, true))
      OpenPanel("ExchangesDealUIPanel", UILAYER::NORMAL, {piece, int(VIEW_ID_EQUIP_BAG), slot});
  }

  // ---- what others tell

  OPERATION(ShowBossTip);           // BossInfo
  OPERATION(ShowPlusBackpack);      // things wait that did not fit into the bag
  OPERATION(ShowDrag);              // a row of the items: a drug that is out
  OPERATION(ShowItem);              // a row of the items, or an id: it asks to be used
  OPERATION(SurplusBagViewChange);  // as the views tell it: view, change, slot, other slot, thing
  OPERATION(EquipBagViewChange);
  OPERATION(OnActiveTimeChange);    // as the record tells it: player, record, change, row, column, before
  OPERATION(RestorePromptData);     // IetmPrompts

  void ShowBossTip(Ref<BossInfo> boss) {
    if (!boss || !boss->Rule()) return;
    const IetmPrompt prompt{PromitType::Boss, boss->Rule()->ID};
    if (std::ranges::count(showList, prompt) == 0) showList.push_back(prompt);
  }
  void ShowPlusBackpack() { if (!Has(PromitType::BackPack)) showList.push_back({PromitType::BackPack}); }

  static int ItemOf(const Variant& rowOrId) {
    auto row = rowOrId.GetObject<Box<Row<ItemMainCfg>>>();
    return row && row->value ? row->value->ID : rowOrId.GetInt();
  }
  MedicineOffer medicine;
  void ShowDrag(const Variant& drug) {
    const int item = ItemOf(drug);
    const IetmPrompt offer{PromitType::Medicine, item};
    const auto urgency = PromptRules::UrgencyOf(offer);
    const bool isFirst =
        std::ranges::all_of(showList, [&](auto& other) { return urgency < PromptRules::UrgencyOf(other); });
    if (item && isFirst && medicine.Begin(item)) showList.push_back(offer);
  }
  void ShowItem(const Variant& thing) {
    if (const int item = ItemOf(thing)) showList.push_back({PromitType::ItemUse, item});
  }

  void SurplusBagViewChange(Ref<NetView> view, NetViewChangeTypes change) {
    if (change == NetViewChangeTypes::Add) ShowPlusBackpack();
    else if (change == NetViewChangeTypes::Remove && view && view->ChildCount() == 0)
      RemoveIf([](const IetmPrompt& prompt) { return prompt.promitType == PromitType::BackPack; });
  }

  void EquipBagViewChange(Ref<NetView>, NetViewChangeTypes change, int, int, Ref<NetObject> thing) {
    if (!thing) return;
    if (change == NetViewChangeTypes::Remove) {
      BetterEquipment::OfferRestFor(thing);
      if (m_surplusBagView && m_surplusBagView->ChildCount() > 0) ShowPlusBackpack();  // there is room for it now
      return RemoveIf([&](const IetmPrompt& prompt) {
        return prompt.promitType == PromitType::Equip
            ? prompt.equip == thing
            : prompt.promitType == PromitType::ItemUse && prompt.ID == thing->ConfigID();
      });
    }
    if (change != NetViewChangeTypes::Add) return;
    if (BetterEquipment::IsForPlayer(thing)) {
      if (thing->GetPropInt("Grade") <= 0) KnownGear::Forget(thing);  // a new one
      nextLook = 0;
    }
    if (auto item = GameItemUtil::GetItemMainCfg(thing->ConfigID()); item && PromptRules::AsksToBeUsed(*item))
      return showList.push_back({PromitType::ItemUse, item->ID});
    constexpr int firstPieces[] = {20110201, 20120201, 20130201}, guide = 20013;
    if (std::ranges::count(firstPieces, thing->ConfigID()) && m_player->GetPropInt("GuideID") == guide)
      OpenPanel("EquipShowUIPanel", UILAYER::NORMAL, {thing});
  }
  // What joins others of its kind is as new as what comes alone.
  std::map<int, int64_t> amounts_;
  void OnAmountOf(int item) {
    const int64_t now = CountOf(item, VIEW_ID_EQUIP_BAG), before = std::exchange(amounts_[item], now);
    const IetmPrompt prompt{PromitType::ItemUse, item};
    if (before > 0 && now > before && std::ranges::count(showList, prompt) == 0) showList.push_back(prompt);
  }
  void OnAmounts() {
    MedicineOffer::AskAgain(*m_player);
    RemoveIf([this](const IetmPrompt& prompt) {
      return prompt.promitType == PromitType::Medicine && MedicineOffer::HasSome(prompt.ID);
    });
    if (isShow && !showList.empty() && showList[0].promitType == PromitType::ItemUse) ShowBasicUI();
  }

  std::set<int> toldOf;  // activities that are still on, also before the server knows
  void OnActiveTimeChange(Ref<NetObject>, const std::string&, int, int row) {
    constexpr int fishing = 23;
    auto value = [&](int column) { return m_player->GetRecordValue("ActiveTime", row, column).GetInt(); };
    const int id = value(0);
    Row<ActiveTimeCfg> activity = FindDailyEvent(id);
    if (!activity || (activity->Type == fishing && GetPanel("FishingPanel")) ||
        m_player->GetPropInt("Level") < activity->NeedLevel)
      return;
    auto isIt = [&](const IetmPrompt& prompt) { return prompt.promitType == PromitType::Activity && prompt.ID == id; };
    const bool isListed = std::ranges::any_of(showList, isIt);
    if (value(3) != 0) toldOf.erase(id);
    if (isListed && value(3) != 0) RemoveIf(isIt);
    if (!isListed && value(3) == 0 && value(4) == 0 && !toldOf.contains(id))
      showList.push_back({PromitType::Activity, id});
  }

  // What waited in the scene before; of some of it this one has told already.
  void RestorePromptData(Ref<IetmPrompts> saved) {
    if (!saved) return;
    const std::vector<IetmPrompt> told = showList;
    for (const IetmPrompt& prompt : saved->value)
      if (std::ranges::count(told, prompt) == 0) showList.push_back(prompt);
  }
};
REGISTER(CityPromptUIPanel);
static const StandsAs offersStand("CityPromptUIPanel");
