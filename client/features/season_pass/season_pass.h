#pragma once  // To show the progress in the season pass: SeasonPass::Progress
// To read the rewards of the season pass: SeasonPass::PrizesIn
#include "net/network_manager.h"
#include "properties/season_pass.h"
#include "records/season_pass.h"
#include "tables/season_pass.h"
#include "ui/items/reward_slot.h"
#include "ui/panel.h"

namespace SeasonPass {
inline Ref<SeasonCardPublicCfgLoader> Rules() { return ConfigManager::Get<SeasonCardPublicCfgLoader>(); }
inline int Number(std::string_view property) { return MainPlayer()->GetPropInt(property); }
inline bool IsSenior() { return Number("SeasonCardBuyState") == 1; }

// The player's level, and the progress to the next one. If the season has no row for a value, the old value stays.
struct Progress {
  int Level = 10, Season = 1, Exp = 10, UpgradeExp = 2000;
  std::vector<Row<SeasonCardMainCfg>> seasonCardMainCfgs;

  void Read();
  void ReadSeason();  // reads the season's rows, and the experience for the next level
  void Show(const Ref<Text>& text, const Ref<Slider>& bar, const std::string& exp) const;
};
std::string SeasonText(int season);
std::string EndTime(int k);  // the end of the season; the current state began `k` days before its first counted day

// Writes the level with five pictures. Up to level 100 it uses the first two, of which the first can show 10. Above
// that it uses the last three.
void SetLivel(int level, const std::array<Ref<SImage>, 5>& figures);
void SetLivel(int level, const auto& ui) { SetLivel(level, {ui.Image, ui.Image1, ui.Image2, ui.Image3, ui.Image4}); }

struct Prize {
  int thing = 0;
  std::string count;
};
std::vector<Prize> PrizesIn(const std::string& text);  // reads a text like "20210001,5;20210006,1"
std::string NameOf(int thing);
std::string TextAbout(int thing);

void SetUsable(const Ref<TriggerListener>& button, bool isUsable);  // otherwise the button is grey and doesn't react
void OpenRecharge();
void ToFirstLine(const Ref<Text>& text);  // scrolls to the beginning, if the text can be scrolled
inline std::string Lit(int number) { return Format("<color=#F9F693FF>{0}</color>", {number}); }

// The text of a quest, with its progress as the list writes it.
std::string TextOf(const SeasonTasks& task, const Variant& progress);
Row<SeasonCardTaskCfg> RowOf(const SeasonTasks& task);  // the quest's row in the current season
void GoTo(const SeasonTasks& task);
}  // namespace SeasonPass
