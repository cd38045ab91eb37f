#pragma once  // To show how far the player is in the season pass: SeasonPass::Progress; what a prize is: SeasonPass::PrizesIn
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

// The level and the way to the next one. What a season has no row for stays as it was.
struct Progress {
  int Level = 10, Season = 1, Exp = 10, UpgradeExp = 2000;
  std::vector<Row<SeasonCardMainCfg>> seasonCardMainCfgs;

  void Read();
  void ReadSeason();  // its rows, and what the level asks for
  void Show(const Ref<Text>& text, const Ref<Slider>& bar, const std::string& exp) const;
};
std::string SeasonText(int season);
std::string EndTime(int k);  // of the season; the present state began k days before the first one that counts

// In the five figures of a panel: two up to level 100, of which the first may be a ten, else three.
void SetLivel(int level, const std::array<Ref<SImage>, 5>& figures);
void SetLivel(int level, const auto& ui) { SetLivel(level, {ui.Image, ui.Image1, ui.Image2, ui.Image3, ui.Image4}); }

struct Prize {
  int thing = 0;
  std::string count;
};
std::vector<Prize> PrizesIn(const std::string& text);  // "20210001,5;20210006,1"
std::string NameOf(int thing);
std::string TextAbout(int thing);

void SetUsable(const Ref<TriggerListener>& button, bool isUsable);  // or grey, and nothing happens
void OpenRecharge();
void ToFirstLine(const Ref<Text>& text);  // of one that can be pulled
inline std::string Lit(int number) { return Format("<color=#F9F693FF>{0}</color>", {number}); }

// What a task asks for; its progress in the words that the list has for it.
std::string TextOf(const SeasonTasks& task, const Variant& progress);
Row<SeasonCardTaskCfg> RowOf(const SeasonTasks& task);  // of this season
void GoTo(const SeasonTasks& task);
}  // namespace SeasonPass
