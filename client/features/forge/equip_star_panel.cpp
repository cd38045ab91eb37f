#include "features/forge/worn_pieces.h"
#include "records/equipment.h"
#include "tables/equipment.h"
#include "tables/property_texts.h"
#include "tables/suits.h"
#include "things/equip_check.h"
#include "ui/panel.h"

enum class EquipTotalType { None, TotalStar, TotalUpGrade };

struct EquipStarPanelManifest {
  WIDGET(Rect, reached);      // the bonus that the player has: "title" and "props"
  WIDGET(Text, now);
  WIDGET(Rect, next);
};

// What the stars of all that is worn give together, or the levels of all places; and from where on there is more.
class EquipStarPanel : public UIBase {
  EquipStarPanelManifest ui;
  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    const auto [total] = Given<EquipTotalType>();
    switch (total) {
      case EquipTotalType::TotalStar:
        return Show<TotalStarCfgLoader>("star", &TotalStarCfg::TotalStar,
            Total([](int, const Ref<NetObject>& piece) { return piece->Get(prop::Star); }));
      case EquipTotalType::TotalUpGrade:
        return Show<TotalUpgradeCfgLoader>("upgrade", &TotalUpgradeCfg::TotalUpgrade,
            Total([](int slot, const Ref<NetObject>&) { return PartLevels::Find(MainPlayer(), slot)->level; }));
      default: break;
    }
    ShowTier(ui.reached, "", nullptr);
    ShowTier(ui.next, "", nullptr);
    SetText(ui.now, "");
  }

  static int Total(const std::function<int(int, const Ref<NetObject>&)>& of) {
    int total = 0;
    if (Ref<NetView> worn = NetObjectManager::GetView(VIEW_ID_EQUIP))
      worn->EnumerateOcuppied([&](int slot, const Ref<NetObject>& piece) {
        total += of(slot, piece);
        return true;
      });
    return total;
  }
  template <class Loader>
  void Show(const std::string& kind, auto threshold, int total) {
    auto table = ConfigManager::Get<Loader>();
    auto reached = table->GetConfigByNowLevel(total), next = table->GetNextConfigByNowLevel(total);
    auto title = [&](const char* which, auto row) {
      return row ? GameItemUtil::GetLanguageThenFormat(which + kind, {(*row).*threshold}) : "";
    };
    ShowTier(ui.reached, title("text_total_", reached), reached ? &reached->PropList : nullptr);
    SetLanguageTextFormat(ui.now, "text_now_" + kind, {total});
    ShowTier(ui.next, title("text_next_", next), next ? &next->PropList : nullptr);
  }
  static void ShowTier(const Ref<Rect>& tier, const std::string& title, const std::vector<int64_t>* props) {
    std::string lines;
    if (props)
      for (int64_t packed : *props)
        lines += (lines.empty() ? "" : "\n") +
            Format(
                "{0}+{1}", {GameItemUtil::GetPropertyLanguage(packed).value_or(""), GameItemUtil::GetProStr(packed)});
    SetActive(tier, props);
    SetText({tier->node, "title"}, title);
    SetText({tier->node, "props"}, lines);
  }
};
REGISTER(EquipStarPanel);
