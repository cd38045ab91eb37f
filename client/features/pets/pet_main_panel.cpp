#include "behaviour/links/hyperlink_manager.h"
#include "figures/render_texture_manager.h"
#include "kits/companions/food_cell.h"
#include "kits/companions/growth_panel.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "records/companions.h"
#include "tables/bosses.h"
#include "ui/buttons/auto_buy_item.h"
#include "ui/items/consume_helper.h"
#include "ui/items/tips_util.h"
#include "ui/openings/companions.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"

struct PetMainPanelManifest {
  WIDGET(Rect, Renewal_button, "activate/Renewal_button");  // for a pet that stays for some days
  WIDGET(Rect, buy_button, "activate/buy_button");
  WIDGET(Rect, cant_up_text, "attribute/cant_up_text");
  WIDGET(Rect, skill, "attribute/skill");
  WIDGET(Rect, combating, "attribute/combat_state/combating");
  WIDGET(LoopHorizontalScrollView, VerticalScrollViewPer, PerfusionMainItemCell, "VerticalScrollViewPer");
};

// The player's pets. The player gets them, raises them step by step, takes one along and feeds all of them. May be
// opened with the ID of a pet.
class PetMainPanel : public GrowthPanel {
 public:
  PetMainPanel() : GrowthPanel(Companion::Pet, {.highest = "system_92002052", .level = 30000100}) {}

 private:
  HANDLER(OnclickEvent);  // for the buttons of the food
  FIELD(Ref<AutoBuyItem>, m_autoBuy);
  PetMainPanelManifest own_;
  std::vector<Row<CommonGrowthFosterCfg>> curTypeList_;
  int fedLast_ = 0;

  void Init() override {
    GrowthPanel::Init();
    ReadManifest(own_);
    curTypeList_ = Feeding::FoodOf(Fed::Pets);
    own_.VerticalScrollViewPer->SetHandler({this, &PetMainPanel::ShowFood});
  }
  void StepOnce() override {
    SetAuto(false);
    Step();
  }
  void Click(const std::string& button) override {
    constexpr int shopOfPets = 17000026;
    const Companion pet(chosen_);
    if (button == "skill_lock") GameItemUtil::ShowSystemMessageByLanguage("PetMainPanel_text_20");
    else if (button == "buy_button") HyperlinkManager::BeginHyperlink(shopOfPets);
    else if (button == "Renewal_button" && pet) OpenPanel(ExtendPet{.thing = pet.model->GrowthItem});
    else GrowthPanel::Click(button);
  }
  void OnStart() override {
    const auto [wanted] = Given<int>();
    listed_ = Listed();
    const int first = PlaceOf(Data().Count() == 1 && wanted != 0 ? wanted : player_->Get(prop::CutePet));
    fedLast_ = shownFigure_ = 0;
    isAutoPlay_ = false;
    ui.VerticalScrollView->Resume(int(listed_.size()), first);
    own_.VerticalScrollViewPer->Resume(int(curTypeList_.size()));
    Choose(listed_.empty() ? nullptr : listed_[size_t(first)]);
  }
  void Register() override {
    GrowthPanel::Register();
    Listen(player_, prop::CutePet, {this, [this] {
      ui.VerticalScrollView->Refresh();
      ShowChosen();
    }});
    Listen(VIEW_ID_EQUIP_BAG, {this, [this] {
      ShowChosen();
      own_.VerticalScrollViewPer->Refresh();
    }});
    Listen<FosterCounts>(player_, {this, [this] { own_.VerticalScrollViewPer->Refresh(); }});
  }
  void OnClose() override {
    SetAuto(false);
    StopAllRoutines();
    followed_.EndAll();
    ClearRenderTexture();
  }
  bool GoesAlong(const Companion& pet) const { return player_->Get(prop::CutePet) == pet.model->ID; }
  bool Follows(const Whom&) const override { return node->IsActive(); }

  // Decides between two pets with the same picture, one that stays for some days and one that stays forever. True for
  // the active one. If none is active, true for the permanent one.
  static bool HideOrShow(const Companion& pet, const std::vector<Whom>& all) {
    for (const Whom& each : all) {
      const Companion other(each);
      if (other.model->ID == pet.model->ID || other.model->Photo != pet.model->Photo) continue;
      if (pet.IsTimed()) return !other.IsActive() && pet.IsActive();
      return !other.IsActive() || pet.IsActive();
    }
    return true;
  }
  std::vector<Whom> Listed() const override {
    const std::vector<Whom> all = All();
    std::vector<Whom> shown = all;
    std::erase_if(shown, [&](const Whom& pet) { return !HideOrShow(Companion(pet), all); });
    return shown;
  }
  // The list index of the pet `id`, or of the first active pet, or 0. If that pet isn't listed, the next one in the
  // list counts.
  int PlaceOf(int id) const {
    const std::vector<Whom> all = All();
    auto found = std::ranges::find(all, id, [](const Whom& pet) { return pet->ConfigID(); });
    if (found == all.end())
      found = std::ranges::find_if(all, [](const Whom& pet) { return Companion(pet).IsActive(); });
    if (found == all.end()) return 0;
    const auto shown = std::ranges::find_first_of(listed_, std::vector(found, all.end()));
    return shown == listed_.end() ? 0 : int(shown - listed_.begin());
  }
  void ShowInList(DevelopMainItemCell& cell, const Companion& pet) override {
    cell.Show(pet, pet.IsActive(), pet.object == chosen_);
    cell.ShowRank(pet);
    SetActive(cell.cellmanifest().battle, GoesAlong(pet));
    const int64_t until = pet.IsTimed() ? pet.object->Get(prop::EnableTime) : 0;
    const bool isGuest = until > ServerTimeManager::GetServerTime();
    SetActive(cell.cellmanifest().text, isGuest);
    if (isGuest)
      ShowTimeLeft(
          cell.cellmanifest().text, until, {.form = TimeForm::UnitsAbove0, .onOver = {this, &PetMainPanel::ListAgain}});
  }
  void TapInList(const Whom& pet) override {
    SetAuto(false);
    StopAllRoutines();
    Choose(pet);
  }

  void ShowFigure(int id) override {
    const Vec3 place = ConfigManager::Get<BossCloneLoader>()->GetRenderPos(id);
    if (place == Vec3(0)) LogInfo("No BossCloneCfg :" + std::to_string(id));
    ClearRenderTexture();
    ui.RawImage->SetRenderObject(RenderTextureManager::RenderMultiEntity(
        NetObjectManager::CreateClientObject(id), place, Vec3(0), uiName, place == Vec3(0)));
  }
  void ShowMore(const Companion& pet) override {
    for (auto& part : {own_.buy_button, own_.Renewal_button}) SetActive(part, pet.IsTimed());
    for (auto& part : {ui.activeSchedule, ui.activeItem}) SetActive(part, !pet.IsTimed());
    SetActive(ui.button_activate, !pet.IsTimed());
    for (const char* ground : {"Text", "bg3"}) SetActive({ui.activate->node, ground}, !pet.IsTimed());
    SetActive(own_.cant_up_text, pet.IsTimed());
    ShowFirstSkill(pet, own_.skill);
    SetActive(ui.button_combat, pet.IsActive() && !GoesAlong(pet));
    SetActive(own_.combating, GoesAlong(pet));
  }

  // ---- raising a pet; missing items may be bought

  bool BuysMissing(const ItemInfo& takes) override {
    return BuyMissing(m_autoBuy, takes.configid, takes.number, {this, [this] { SetAuto(false); }});
  }
  void TellMissing(const ItemInfo& takes) override {
    GrowthPanel::TellMissing(takes);
    TipsUtil::OnlyShowTipsByID(takes.configid);
  }
  void Ask() override { StartRoutine(AskSoon(isAutoPlay_)); }
  Routine AskSoon(bool isAuto) {
    co_await Seconds(0.1);
    if (!isAuto || isAutoPlay_) Raise();  // the player may have stopped it meanwhile
  }

  // ---- food for all pets

  void ShowFood(Ref<LoopViewPoolCell> shown, int index) {
    auto cell = shown.As<PerfusionMainItemCell>();
    const CommonGrowthFosterCfg& food = *curTypeList_.at(size_t(index));
    cell->Reset();
    cell->SetItem(food, "{0}");
    cell->curNum = int(CountOf(food.ConsumeItem));
    cell->gamChange = {this, [this, id = food.ID] { fedLast_ = id; }};
    for (int line = 1; line <= 4; ++line) SetActive({cell->node, Format("attribute{0}", {line})}, false);
    SetActive(cell->Widgets().Employ, cell->curNum > 0);
    if (food.ID == fedLast_) cell->SetFosterExp(food);
  }
  void OnclickEvent(int, Ref<Node> button) {
    const int index = own_.VerticalScrollViewPer->GetIndex(button);
    if (index < 0 || IsGrey(button)) return;
    fedLast_ = curTypeList_[size_t(index)]->ID;
    Feeding::Feed(*curTypeList_[size_t(index)]);
  }
};
REGISTER(PetMainPanel);
