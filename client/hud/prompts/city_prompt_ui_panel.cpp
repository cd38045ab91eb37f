// To suggest something beside the fight buttons, use this, wear that: CallPanel("CityPromptUIPanel", "ShowItem",
// {item}); something of another kind: see offer_kind.h
#include "base/log.h"
#include "hud/prompts/offer_kind.h"
#include "net/cross_controller.h"
#include "platform/widgets/canvas.h"
#include "play/state/scene_data_manager.h"
#include "properties/fishing.h"
#include "ui/look/narrow_layout.h"
#include "ui/panel.h"

// One suggestion at a time: put this on, use that, an activity has begun, a boss comes or has left something, drugs are
// out. The others wait behind it, also over a change of the scene. What each of them is about, its kind knows: a class
// of the family OfferKind. Equipment that he can wear and things confirm themselves after five seconds.
class CityPromptUIPanel : public UIBase, private OfferList {
  static constexpr float waiting = 5;  // seconds

  OfferCard ui;
  Ref<NetObject> m_player = MainPlayer();
  std::vector<Ref<OfferKind>> kinds;
  std::vector<Offered> showList;
  bool isShow = false;  // the first one has had its turn
  bool counts = false;  // it confirms itself, as is seen
  float countTime = waiting;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.confirmButton, {this, &CityPromptUIPanel::OnConfirmClick});
    SetBtnClick(ui.closeButton, {this, &CityPromptUIPanel::OnCloseClick});
    for (const ClassInfo* info : ClassesOf(typeid(OfferKind))) kinds.push_back(info->Make().As<OfferKind>());
  }
  void OnStart() override {
    showList.clear();
    isShow = counts = false;
    SetActive(ui.promitTransform, false);
  }
  void Register() override {
    for (auto& kind : kinds) Guarded(*kind, [&] { kind->Begin(*this); });
  }
  void UnRegister() override {
    for (auto& kind : kinds) kind->End();
  }
  void Destroy() override {
    std::vector<IetmPrompt> kept;
    for (const Offered& offer : showList)
      if (offer.kind->IsKept()) kept.push_back(ForNextScene(offer));
    if (m_player && SceneDataManager::Existing())
      SceneDataManager::SaveCityPromptUIPanelData(kept, m_player->Get(prop::RGuid));
  }

  void OnUpdate() override {
    if (!MainPlayer()) return;  // on his way to another scene
    for (auto& kind : kinds) Guarded(*kind, [&] { kind->OnUpdate(); });
    if (FrameClock::Now() - looked >= 1) {
      looked = FrameClock::Now();
      for (auto& kind : kinds) Guarded(*kind, [&] { kind->Look(); });
    }
    if (isShow && !showList.empty() && !showList[0].IsStillMeant()) RemoveAt(0);
    if (showList.empty()) return;
    if (!isShow || showList[0].IsOfNoUseYet() || counts != showList[0].ConfirmsItself()) ShowFirst();
    if (!counts) return;
    countTime -= FrameClock::FrameTime();
    if (countTime <= 0) return OnConfirmClick(0, nullptr);
    if (const int left = int(countTime) + 1; left != shownSeconds) ShowCountdown(left);
  }
  double looked = 0;
  int shownSeconds = 0;

  // ---- the list

  const std::vector<Offered>& All() const override { return showList; }
  void Add(const Offered& offer) override { showList.push_back(offer); }
  void Remove(const Offered& offer) override {
    const auto found = std::ranges::find(showList, offer);
    if (found != showList.end()) RemoveAt(size_t(found - showList.begin()));
  }
  void ShowAgain(const OfferKind& kind) override {
    if (isShow && !showList.empty() && showList[0].kind.get() == &kind) ShowBasicUI();
  }

  void ShowFirst() {  // a new one
    countTime = waiting;
    shownSeconds = 0;
    ShowBasicUI();
  }
  void Change(size_t place, const auto& change) {  // the list, there
    change();
    if (place == 0) ShowFirst();
  }
  void RemoveAt(size_t place) {
    Change(place, [&] { showList.erase(showList.begin() + long(place)); });
  }

  // ---- what is seen

  void ShowBasicUI() {
    if (!MainPlayer()) return;
    // What he has no use for any more is dropped, and its countdown with it: that wasn't for the next one.
    while (!showList.empty() && !showList[0].IsStillMeant()) {
      showList.erase(showList.begin());
      countTime = waiting;
    }
    std::ranges::stable_partition(showList, std::not_fn(&Offered::IsOfNoUseYet));
    isShow = !showList.empty() && !showList[0].IsOfNoUseYet();
    counts = isShow && showList[0].ConfirmsItself();
    if (!isShow) return SetActive(ui.promitTransform, false);
    if (CrossControllerManager::CrossHide(Ref<Node>(ui.promitTransform->node))) return;
    SetActive(ui.promitTransform, true);
    ui.Clear();
    const Offered offer = showList[0];
    offer.kind->Show(offer, ui);
    if (OfferKind::shows) OfferKind::shows(offer);
    if (const std::string_view lacks = ui.Lacks(); !lacks.empty())
      LogError(Format("{0} shows {1}", {offer.kind->Describe(), std::string(lacks)}));
    const bool hasName = ui.nameText && !ui.nameText->Caption().empty();
    SetActive(ui.nameText, hasName);  // the words below have its room
    // On a small screen the name has theirs, and elsewhere a long one.
    const bool isLong = hasName && ui.nameText->PreferredWidth() > ui.nameText->node->Parent()->GetRect()->Width();
    SetActive(ui.topText, !hasName || (!isLong && !LeavesLittleRoom(this, &CityPromptUIPanel::ShowBasicUI)));
  }
  void ShowCountdown(int seconds) {
    shownSeconds = seconds;
    SetText(ui.confirmButtonText, showList[0].kind->Countdown(ui.yes, seconds));
  }

  // All offers, the one that is shown first, for scripts that wait for words in vain: "SingerOffer, StreetOffer".
  OPERATION(Offers);
  std::string Offers() const {
    std::string offers;
    for (const Offered& offer : showList) offers += (offers.empty() ? "" : ", ") + offer.kind->Describe();
    return offers;
  }

  // ---- what the player says

  void OnConfirmClick(int, Ref<Node>) {
    if (showList.empty()) return;
    if (m_player->Get(prop::StartGoFishingTime) > 0)
      return GameItemUtil::ShowSystemMessageByLanguage("fish_condition_124");
    const Offered offer = showList[0];
    if (!offer.kind->StaysAccepted()) RemoveAt(0);
    offer.kind->Accept(offer);
  }
  void OnCloseClick(int, Ref<Node>) {
    if (showList.empty()) return;
    const Offered offer = showList[0];
    RemoveAt(0);
    offer.kind->Decline(offer);
  }
  HANDLER(ShowRiseEquipTips);
  void ShowRiseEquipTips(int, Ref<Node>) {
    if (const Offered offer = showList.empty() ? Offered{} : showList[0]; offer.kind) offer.kind->ShowTips(offer);
  }

  // ---- what others tell; the kinds that know it hear it

  void Tell(std::string_view what, QuickVarList& args) {
    for (auto& kind : kinds) {
      const Object& self = *kind;
      const auto& known = FindClass(typeid(self))->Declared().operations;
      if (std::ranges::count(known, what, &NamedOperation::name)) CallOperation(kind, what, args);
    }
  }
  OPERATION(ShowBossTip);  // BossInfo
  OPERATION(ShowPlusBackpack);  // things wait that did not fit into the bag
  OPERATION(ShowDrag);  // a row of the items, or an id: a drug that is out
  OPERATION(ShowItem);  // the same: it asks to be used
  OPERATION(PutOnSellCallback);  // a piece, for the market
  OPERATION(SurplusBagViewChange);  // as the views tell it: view, change, slot, other slot, thing
  OPERATION(EquipBagViewChange);
  OPERATION(OnActiveTimeChange);  // as the record tells it: player, record, change, row, column, before
  void ShowBossTip(QuickVarList& args) { Tell("ShowBossTip", args); }
  void ShowPlusBackpack(QuickVarList& args) { Tell("ShowPlusBackpack", args); }
  void ShowDrag(QuickVarList& args) { Tell("ShowDrag", args); }
  void ShowItem(QuickVarList& args) { Tell("ShowItem", args); }
  void PutOnSellCallback(QuickVarList& args) { Tell("PutOnSellCallback", args); }
  void SurplusBagViewChange(QuickVarList& args) { Tell("SurplusBagViewChange", args); }
  void EquipBagViewChange(QuickVarList& args) { Tell("EquipBagViewChange", args); }
  void OnActiveTimeChange(QuickVarList& args) { Tell("OnActiveTimeChange", args); }

  // ---- from scene to scene

  // Some kinds have a number, by which others know them: PromitType::Boss is BossOffer.
  static IetmPrompt ForNextScene(const Offered& offer) {
    const Object& kind = *offer.kind;
    const std::string name(FindClass(typeid(kind))->name);
    const auto number = ValueOf<PromitType>(name.substr(0, name.find("Offer")));
    return {number.value_or(PromitType{}), offer.id, offer.piece, {}, number ? "" : name};
  }
  Offered FromBefore(const IetmPrompt& told) const {
    const std::string name = told.kind.empty() ? std::string(NameOf(told.promitType)) + "Offer" : told.kind;
    const ClassInfo* info = FindClass(name);
    const auto kind = std::ranges::find_if(kinds, [&](auto& each) { return info && info->IsA(*each); });
    return {kind == kinds.end() ? nullptr : *kind, told.ID, told.equip};
  }

  // What waited in the scene before; of some of it this one has told already.
  OPERATION(RestorePromptData);
  void RestorePromptData(Ref<IetmPrompts> saved) {
    if (!saved) return;
    const std::vector<Offered> told = showList;
    for (const IetmPrompt& prompt : saved->value)
      if (const Offered offer = FromBefore(prompt); offer.kind && std::ranges::count(told, offer) == 0)
        showList.push_back(offer);
  }
};
REGISTER(CityPromptUIPanel);
