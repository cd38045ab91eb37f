#include <climits>

#include "features/runes/runes.h"
#include "kits/treasures/raise_panel.h"
#include "records/runes.h"
#include "services/tasks/task_texts.h"
#include "tables/roles.h"
#include "ui/bindings/view_changes.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/item_slot.h"
#include "ui/openings/runes.h"
#include "ui/pages/tab_host.h"
#include "ui/red_points/red_points.h"

class RunestonesSelectPanel : public TabHost {
  PAGE(rune_tab, RunestonesPanel);
  PAGE(rune_decompose_tab, RuneDecomposePanel);
};
REGISTER(RunestonesSelectPanel);

struct RunestonesPanelManifest {
  WIDGET(Rect, show);      // the places "1" to "8"
  WIDGET(Text, open_prompt);
  WIDGET(Rect, Detailed);  // the chosen rune
  WIDGET(Rect, without);   // instead of it
};

// The runes that the player has set, and the next level of the chosen one.
class RunestonesPanel : public RaisePanel {
  HANDLER(OnClickPlace);
  HANDLER(Replace);
  HANDLER(Preview);

  RunestonesPanelManifest ui;
  Ref<ViewChanges> box;
  int chosen = 1, wanted = 0;  // wanted: a free place for which a rune is being chosen

  void Init() override {
    RaisePanel::Init();
    ReadManifest(ui);
    FollowRedPoints(node);
    box = New<ViewChanges>(VIEW_ID_STAMP_BOX);
  }
  void OnStart() override {
    for (int place = 1; !SetRune(chosen) && place <= places; ++place)
      if (SetRune(place)) chosen = place;
    treasure = SetRune(chosen);
    Show();
  }
  void Register() override { Listen<RuneRaised>({this, &RunestonesPanel::OnRisen}); }
  void Ask() override { Send(RaiseRune{VIEW_ID_STAMP_BOX, treasure}); }
  void TellLack(int currency) override {
    GameItemUtil::ShowSystemMessageByLanguage("capital_type_" + std::to_string(currency));
  }
  void OnLateUpdate() override {
    if (!box->Take()) return;
    if (SetRune(wanted)) chosen = std::exchange(wanted, 0);
    if (Ref<NetObject> now = SetRune(chosen); now && now != treasure)
      PlayUIEffect(isSet, {ui.show->node->FindChild(std::to_string(chosen)), "slot"}, SortTypeEnum::FRONT, true);
    Show();
  }
  static constexpr int places = 8, isSet = 8000032;

  Level LevelOf(const Ref<NetObject>& rune) const override {
    return RaisePanel::LevelOf<RuneAttributeFormulaCfgLoader>(RuneOf(rune));
  }
  std::vector<GameItemUtil::Gain> GainsOf(const Ref<NetObject>& rune) const override { return RuneGains(rune); }

  void Show() {
    const int open = OpenRunePlaces();
    for (auto& place : ui.show->node->Children()) {
      const int number = KeyOf(place);
      Ref<NetObject> rune = SetRune(number);
      if (rune) ShowItem({place, "slot"}, FindLook(rune), Format("Lv.{0}", {rune->Get(prop::Level)}));
      else ShowItem({place, "slot"}, rune);
      SetActive({place, "lock"}, !rune && number > open);
      SetActive({place, "chosen"}, rune && number == chosen);
      SetText({place, "open"}, rune ? KindOf(rune) : number > open ? "" : GetLanguageText("rune_place_free"));
      ShowRedPoint(place, number);
    }
    SetText(ui.open_prompt, open >= places ? "" : NextPlace(open + 1));
    ShowTreasure(SetRune(chosen));
    SetActive(ui.Detailed, bool(treasure));
    SetActive(ui.without, !treasure);
  }
  static std::string KindOf(const Ref<NetObject>& rune) {  // what it is about; its name is too long for a place
    const auto gains = RuneGains(rune);
    return gains.empty() ? "" : gains[0].name;
  }
  static std::string NextPlace(int place) {
    std::pair<int, int> next{INT_MAX, 0};
    for (auto& [task, row] : ConfigManager::Get<MagicStampBoxCfgLoader>()->GetData())
      if (row.MsBoxCap >= place) next = std::min(next, {row.MsBoxCap, task});
    return next.second
        ? GameItemUtil::GetLanguageThenFormat("RunestonesPanel_1",
              {GameItemUtil::GetLanguage("FuwentaPanel_" + std::to_string(place)), TaskTexts::Name(next.second)})
        : "";
  }

  void OnClickPlace(int, Ref<Node> place) {
    const int number = KeyOf(place);
    if (number > OpenRunePlaces()) return GameItemUtil::ShowSystemMessageByLanguage("system_91000010");
    if (!SetRune(number)) return ChooseFor(wanted = number);
    chosen = number;
    Show();
  }
  void Replace() { ChooseFor(chosen); }
  static void ChooseFor(int place) { OpenPanel(ChooseRune{.place = place}); }
  void Preview() { OpenPanel(SeeTowerRunes{.onlyReached = false}); }
};
REGISTER(RunestonesPanel);
