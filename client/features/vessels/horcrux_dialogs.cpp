#include "features/vessels/vessels.h"
#include "kits/treasures/dissolve_panel.h"
#include "net/network_manager.h"
#include "records/vessels.h"
#include "tables/roles.h"
#include "ui/items/rising_lines.h"
#include "ui/items/consume_helper.h"
#include "ui/openings/vessels.h"
#include "ui/panel.h"

struct HorcruxEnchantmentPanelManifest {
  WIDGET(Text, m_nameText);
  WIDGET(Text, m_scoreText);
  WIDGET(Rect, m_prop);
  WIDGET(Rect, m_enchantment_need);
  WIDGET(TriggerListener, m_button_enchantment);
};

// Something is written into a vessel, the argument: a line of it gets longer, whichever it likes.
class HorcruxEnchantmentPanel : public UIBase {
  HorcruxEnchantmentPanelManifest ui;
  int curHorcruxId = 0;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_button_enchantment, {this, [this](int, Ref<Node>) { Send(WriteOnVessel{curHorcruxId}); }});
  }
  void OnStart() override {
    curHorcruxId = Given<WriteOnChosenVessel>().vessel;
    Show();
  }
  void Register() override { Listen<Vessels>(MainPlayer(), {this, &HorcruxEnchantmentPanel::Show}); }
  void Show() {
    const Vessel vessel(curHorcruxId);
    if (!vessel.row) return;
    SetText(ui.m_nameText, GetLanguageText(vessel.row->Name));
    SetText(ui.m_scoreText, vessel.Power());
    ShowWriting(ui.m_prop->node, vessel);
    ShowCost(ui.m_enchantment_need, vessel.row->EnchantmentItems);
  }
};
REGISTER(HorcruxEnchantmentPanel);

struct HorcruxIntensifyPanelManifest {
  WIDGET(Text, m_nameText);
  WIDGET(Rect, m_prop);
  WIDGET(Rect, m_intensify_need);    // none at the highest level
  WIDGET(SImage, photo);
  WIDGET(Text, value);               // what the next level takes
  WIDGET(TriggerListener, m_button_intensify);
};

// A vessel, the argument, gets its next level.
class HorcruxIntensifyPanel : public UIBase {
  HorcruxIntensifyPanelManifest ui;
  int curHorcruxId = 0;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_button_intensify, {this, [this](int, Ref<Node>) { Send(RaiseVessel{curHorcruxId}); }});
  }
  void OnStart() override {
    curHorcruxId = Given<RaiseChosenVessel>().vessel;
    Show();
  }
  void Register() override { Listen<Vessels>(MainPlayer(), {this, &HorcruxIntensifyPanel::Show}); }
  void Show() {
    const Vessel vessel(curHorcruxId);
    auto levels = vessel.Levels();
    if (!levels) return;
    const int level = vessel.own.level;
    const bool rises = level < vessel.row->MaxLevel;
    SetTextFormat(ui.m_nameText, "{0} Lv.{1}", {GetLanguageText(vessel.row->Name), level});
    const auto now = levels->At(level), next = levels->At(level + 1);
    const auto amount = [](const PropInfo& gain) {
      return GameItemUtil::GetPropValueContent(gain.propName, int(gain.propValue), 1);
    };
    RisingLines lines;
    for (size_t i = 0; i < now.size(); ++i)
      lines.push_back({GameItemUtil::GetPropName(now[i].propName), amount(now[i]), rises ? amount(next[i]) : ""});
    ShowRising(ui.m_prop->node, lines);
    SetActive(ui.m_intensify_need, rises);
    SetPhoto(ui.photo, GameItemUtil::GetCapitalPhoto(levels->CapitalType));
    ShowCost(ui.value, {{CapitalType(levels->CapitalType), levels->Cost(level)}});
  }
};
REGISTER(HorcruxIntensifyPanel);

// Shards turn into the coins of vessels. What wakes one that still sleeps is kept.
class HorcruxResolvePanel : public DissolvePanel {
 public:
  HorcruxResolvePanel() : DissolvePanel(VIEW_ID_EQUIP_BAG) {}

 private:
  void Resolve(BagChoice& choice) override { choice.Send<ResolveShards>(); }
  bool Offers(const Thing& thing) const override {
    auto item = GameItemUtil::GetItemMainCfg(thing->ConfigID());
    if (!item || item->DecomposeCapitalType < 20 || item->DecomposeCapitalType > 23) return false;
    for (auto& [id, row] : ConfigManager::Get<HorcruxCfgLoader>()->GetData()) {
      const HorcruxUnlock unlock(row);
      if (unlock.kind == HorcruxUnlock::Gift && unlock.what == item->ID && !Vessel(id).IsAwake()) return false;
    }
    return true;
  }
  Things WorthOf(const Thing& thing) const override {
    auto item = GameItemUtil::GetItemMainCfg(thing->ConfigID());
    return {{CapitalType(item->DecomposeCapitalType),
        int64_t(item->DecomposeCapitalNum) * std::max(1, thing->Get(prop::Amount))}};
  }
  void OnSent() override { Close(); }
};
REGISTER(HorcruxResolvePanel);
