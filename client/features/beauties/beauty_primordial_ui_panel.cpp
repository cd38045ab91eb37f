#include "kits/companions/companion.h"
#include "net/net_object_manager.h"
#include "platform/text/dropdown.h"
#include "platform/widgets/toggle.h"
#include "records/companions.h"
#include "tables/equipment.h"
#include "tables/formula_parser.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/back_item_cell.h"
#include "things/bag_choice.h"
#include "things/equip_check.h"
#include "things/gear_values.h"
#include "things/worn_things.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/openings/companions.h"
#include "ui/panel.h"

struct BeautyPrimordialUIPanelManifest {
  WIDGET(Text, fightPower);
  WIDGET(Text, attack);     // how much more they give for it
  WIDGET(Text, Level);
  WIDGET(Slider, expSlider);
  WIDGET(Text, expText);
  WIDGET(Text, expAdd);     // what the chosen things would bring
  WIDGET(LoopVerticalScrollView, m_scrollView, BackItemCell);
  WIDGET(Dropdown, rank);     // pieces up to this quality are chosen
  WIDGET(Dropdown, quality);  // and up to this rank
  WIDGET(Toggle, isStar);     // those with a star, too
  WIDGET(TriggerListener, button_devour);
  WIDGET(Rect, decomposeEffect);
};

// What allies learn from worn pieces. Opened with one of them; without, it is about who fights beside the player. What
// is no better than his own gear is chosen already. The choice holds the things themselves, not their places.
class BeautyPrimordialUIPanel : public UIBase {
  HANDLER(SelectEquip);
  HANDLER(OnColor);
  HANDLER(OnQuality);
  HANDLER(OnStar);
  using Thing = Ref<NetObject>;
  static constexpr int anything = 99;
  struct Limit {
    int most;
    const char* text;
  };
  static constexpr Limit qualities[] = {
      {5, "BeautyPanel_text_24"}, {4, "BeautyPanel_text_25"}, {3, "BeautyPanel_text_26"}, {0, "BeautyPanel_text_27"}};
  static constexpr Limit ranks[] = {{2, "BeautyPanel_text_22"}, {1, "BeautyPanel_text_21"},
      {anything, "BeautyPanel_text_23"}, {0, "BeautyPanel_text_27"}};

  BeautyPrimordialUIPanelManifest ui;
  Ref<NetObject> m_curBeauty;
  Ref<BagChoice> choice;
  int searchColor = 0, searchQuality = 0;

  void Init() override {
    ReadManifest(ui);
    ui.m_scrollView->SetHandler({this, &BeautyPrimordialUIPanel::ShowThing});
    SetBtnClick(ui.button_devour, {this, [this](int, Ref<Node>) { Give(); }});
    std::vector<std::string> texts;
    for (const Limit& limit : ranks) texts.push_back(GetLanguageText(limit.text));
    ui.quality->options = texts;
    std::vector<std::string> colored;
    for (const Limit& limit : qualities) {
      const std::string color =
          limit.most > 0 ? GetLanguageText("color_" + std::to_string(limit.most)) : std::string("#893100FF");
      colored.push_back(Format("<color={0}>{1}</color>", {color, GetLanguageText(limit.text)}));
    }
    ui.rank->options = colored;
  }
  void OnStart() override {
    m_curBeauty = Given<FeedAllyGear>().ally.value_or(NetObjectManager::GetNetObject(VIEW_ID_PET_BOX, 1));
    choice = nullptr;
    ui.m_scrollView->Resume(0);
    ShowAlly();
    if (!Companion(m_curBeauty)) return;
    constexpr int rare = 2, anyRank = 2;
    ui.rank->SetSilently(rare);
    ui.quality->SetSilently(anyRank);
    ui.isStar->SetSilently(true);
    searchColor = qualities[rare].most;
    searchQuality = ranks[anyRank].most;
    choice = New<BagChoice>(VIEW_ID_EQUIP_BAG, &BeautyPrimordialUIPanel::MayEat,
        Callback<void()>{this, &BeautyPrimordialUIPanel::ShowChoice});
    choice->keepsSent = true;
    choice->onBag = [this] { OnBag(); };
    Search();
  }
  void Register() override { Listen<LoreGiven>({this, &BeautyPrimordialUIPanel::OnGiven}); }
  void OnGiven(const LoreGiven& given) {
    constexpr int shines = 8000050;
    if (!given.isLearned) return;
    if (choice) choice->Clear();
    ShowAlly();
    PlayUIEffect(shines, ui.decomposeEffect, SortTypeEnum::FRONT, true);
  }
  void OnClose() override { choice = nullptr; }

  // ---- how far they are

  void ShowAlly() {
    const Companion ally(m_curBeauty);
    auto row = ally ? ConfigManager::Get<CommonGrowthLevelCfgLoader>()->GetConfig(
                          ally.model->UpLevelID, MainPlayer()->Get(prop::BeautyUpLevel))
                    : nullptr;
    if (!row) return;
    const int known = MainPlayer()->Get(prop::BeautyUpLevel), level = known < 1 ? ally.model->UpLevel : known,
              has = MainPlayer()->Get(prop::BeautyUpExp);
    const float needs = FormulaParserManager::CalcFormula({{"BeautyUpLevel", float(level)}}, row->UpgradeExp);
    SetText(ui.fightPower, m_curBeauty->Get(prop::FightPower));
    SetTextFormat(ui.Level, "LV.{0}", {level});
    SetSlider(ui.expSlider, needs > 0 ? std::min(1.0f, float(has) / needs) : 1);
    SetTextFormat(ui.expText, "{0}/{1}", {has, int(needs)});
    const auto gains = LoreGains::Of(m_curBeauty);
    SetActive(ui.attack, gains.Count() > 0);
    if (gains.Count() == 1)
      SetText(
          ui.attack, GameItemUtil::GetLanguageThenFormat("property_31", {Format("{0:F2}", {gains[0].share * 100})}));
  }

  // ---- what they could learn from

  static Row<EquipMainCfg> PieceOf(const Thing& thing) { return FindPiece(thing->ConfigID()); }
  static bool MayEat(const Thing& thing) {
    constexpr int rare = 3, isRead = 3000;
    if (auto piece = PieceOf(thing))
      return piece->Color >= rare && piece->BeautyExp > 0 && GameItemUtil::CanEquipEat(thing);
    auto item = GameItemUtil::GetItemMainCfg(thing->ConfigID());
    return item && item->Type == isRead;
  }
  static int LoreIn(const Thing& thing) {
    if (auto piece = PieceOf(thing)) return piece->BeautyExp;
    return GameItemUtil::GetItemMainCfg(thing->ConfigID())->OfferExp * thing->Get(prop::Amount);
  }
  bool IsWanted(const Thing& thing) const {
    const Row<EquipMainCfg> piece = PieceOf(thing);
    if (!piece) return true;
    if (IsForProfession(thing->Get(prop::Prof), MainPlayer()->Get(prop::Prof))) {
      const Thing worn = EquipCheck::WornLike(thing);
      if (!worn || ScoreOf(worn) < std::max(1, piece->EquipScore)) return false;
    }
    return thing->Get(prop::Color) <= searchColor && thing->Get(prop::Rank) <= searchQuality &&
        thing->Get(prop::Star) <= int(ui.isStar->isOn);
  }
  void Search() {
    if (choice) choice->Choose([this](const Thing& thing) { return IsWanted(thing); });
    for (int* limit : {&searchColor, &searchQuality})
      if (*limit < 1) *limit = anything;  // it holds once
  }
  void OnBag() {  // what he has chosen himself stays so
    choice->Choose([this, before = choice->Chosen()](
                       const Thing& thing) { return std::ranges::count(before, thing) > 0 || IsWanted(thing); });
  }

  void Filter(int& limit, int most) {
    limit = most;
    Search();
    if (most == 0) ui.isStar->SetSilently(false);
  }
  void OnColor(int choice) { Filter(searchColor, qualities[choice].most); }
  void OnQuality(int choice) { Filter(searchQuality, ranks[choice].most); }
  void OnStar(bool) { Search(); }

  void ShowChoice() {
    if (!choice) return;  // closed
    const int count = int(choice->Offered().size());
    ui.m_scrollView->ResumeInPlace(count);
    int lore = 0;
    for (const Thing& thing : choice->Chosen()) lore += LoreIn(thing);
    SetTextFormat(ui.expAdd, "{0}+{1}", {std::string(Trim(GetLanguageText("KillExp"))), lore});
  }
  void ShowThing(Ref<LoopViewPoolCell> cell, int index) {
    auto place = cell.As<BackItemCell>();
    const Thing& thing = choice->Offered().at(size_t(index));
    place->Show(thing);
    place->ShowWorth(thing);
    SetActive(place->cellmanifest().prompt_tween, false);
    SetActive(place->cellmanifest().chosen, choice->Has(index));
  }
  void SelectEquip(int, Ref<Node> cell) {
    if (const int index = ui.m_scrollView->GetIndex(cell); choice && index >= 0) choice->Toggle(index);
  }

  void Give() {
    const Companion ally(m_curBeauty);
    if (choice && ally) choice->Send(GiveLore{ally.View(), ally.Slot()});
  }
};
REGISTER(BeautyPrimordialUIPanel);
