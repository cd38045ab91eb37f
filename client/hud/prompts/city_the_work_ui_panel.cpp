#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "records/guild.h"
#include "tables/roles.h"
#include "ui/panel.h"

struct ContributionCellManifest {
  WIDGET(Text, name);
  WIDGET(SImage, roleIcon);
  WIDGET(Text, roleLevel);
};
class ContributionCell : public LoopViewPoolCell {
 public:
  ContributionCellManifest cellmanifest;
  void Init() override { ReadManifest(cellmanifest); }
};
REGISTER(ContributionCell);

struct CityTheWorkUiPanelManifest {
  WIDGET(LoopVerticalScrollView, ContributionScrollView, ContributionCell);
  WIDGET(Rect, WorkGo);    // shown when there is an offer
  WIDGET(Rect, SelectGo);  // the list of all offers
};

// Players who offer their strength to the player, or ask for the player's. The player accepts or refuses each. The
// fight controls open this panel while there are offers.
class CityTheWorkUiPanel : public UIBase {
  CityTheWorkUiPanelManifest manifest_;
  std::vector<StrengthOffers> dataList_;

  void Init() override {
    ReadManifest(manifest_);
    if (manifest_.ContributionScrollView)
      manifest_.ContributionScrollView->SetHandler({this, &CityTheWorkUiPanel::ShowOffer});
  }

  OPERATION(ShowWork);  // to be called when the offers have changed
  void ShowWork() {
    dataList_.clear();
    for (const StrengthOffers& offer : StrengthOffers::Of(MainPlayer())) dataList_.push_back(offer);
    ShowOrHideWorkGo(true);
    ShowOrHideSelectGo(false);
  }
  OPERATION(ShowOrHideWorkGo);
  OPERATION(ShowOrHideSelectGo);
  void ShowOrHideWorkGo(bool show) {
    SetActive(manifest_.WorkGo, show);
    RefreshContributionScrollView();
  }
  void ShowOrHideSelectGo(bool show) {
    SetActive(manifest_.SelectGo, show);
    RefreshContributionScrollView();
  }
  void RefreshContributionScrollView() {
    if (manifest_.SelectGo && manifest_.SelectGo->node->IsActiveSelf())
      manifest_.ContributionScrollView->Resume(int(dataList_.size()));
  }

  void ShowOffer(Ref<LoopViewPoolCell> cell, int index) {
    if (index >= int(dataList_.size())) return;
    const StrengthOffers& offer = dataList_[size_t(index)];
    auto& ui = cell.As<ContributionCell>()->cellmanifest;
    SetText(ui.name, PlainText(offer.name));
    SetText(ui.roleLevel, offer.level);
    if (Row<RoleKeyCfg> role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(offer.roleKey))
      SetPhoto(ui.roleIcon, role->ProfPhoto);
  }

  // The offer in the button's row. For a button outside of the list, its parent's place among its siblings counts.
  const StrengthOffers* OfferOf(const Ref<Node>& button) const {
    const int row = manifest_.ContributionScrollView->GetIndex(button),
              index = row >= 0 ? row : button->Parent()->SiblingIndex();
    return index >= 0 && index < int(dataList_.size()) ? &dataList_[size_t(index)] : nullptr;
  }
  void Accept(const Ref<Node>& button) {
    Ref<PlayerEntity> player = EntityManager::MainPlayer();
    if (const StrengthOffers* offer = OfferOf(button); offer && player)
      player->AcceptContribution(offer->role, offer->relation);
  }
  HANDLER(OnClickWorkBtn);
  HANDLER(OnClickRefuseBtn);
  HANDLER(ClickCloseWorkGo);
  HANDLER(ClickShowSelectGo);
  HANDLER(ClickCloseSelectGo);
  void OnClickWorkBtn(int, Ref<Node> button) { Accept(button); }
  void OnClickRefuseBtn(int, Ref<Node> button) {
    Ref<PlayerEntity> player = EntityManager::MainPlayer();
    if (const StrengthOffers* offer = OfferOf(button); offer && player) player->RefuseContribution(offer->role);
  }
  void ClickCloseWorkGo(int, Ref<Node> button) {
    Accept(button);
    ShowOrHideWorkGo(false);
  }
  void ClickShowSelectGo() { ShowOrHideSelectGo(true); }
  void ClickCloseSelectGo() { ShowOrHideSelectGo(false); }
};
REGISTER(CityTheWorkUiPanel);
