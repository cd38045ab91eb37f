#include "core/open_with.h"
#include "features/season_pass/season_pass.h"
#include "records/season_pass.h"
#include "ui/pages/tab_host.h"

// The season pass: prizes for its levels, tasks that raise them, and a shop. What any of them brings is shown here.
class TongxingzhengSelectUIPanel : public TabHost {
  PAGE(tab1, TongxingzhengRewardUIPanel);
  PAGE(tab2, TongxingzhengTaskUIPanel);
  PAGE(tab3, TongxingzhengExchangeUIPanel);

  void OnStart() override {  // with a name that it doesn't know, it stays where it is
    const std::string wanted = std::get<0>(Given<std::string>());
    const auto pages = {&tab1, &tab2, &tab3};
    if (wanted.empty() || std::ranges::any_of(pages, [&](Page* page) { return page->panels.front() == wanted; }))
      TabHost::OnStart();
  }
  void Register() override {
    Listen<SeasonPrizes>({this, &TongxingzhengSelectUIPanel::OnBoxOpenUIPanel}, Hears::WhileShown);
  }
  void OnBoxOpenUIPanel(const SeasonPrizes& prizes) {
    std::vector<std::pair<int, int>> gained;  // each thing once
    for (std::string_view entry : SplitList(prizes.things, ';')) {
      const auto parts = Split(entry, ',');
      if (parts.size() < 2) continue;
      auto known = std::ranges::find(gained, ParseInt(parts[0]), &std::pair<int, int>::first);
      if (known == gained.end()) gained.emplace_back(ParseInt(parts[0]), ParseInt(parts[1]));
      else known->second += ParseInt(parts[1]);
    }
    std::string text;
    for (auto [thing, count] : gained) text += Format("{0}{1},{2}", {text.empty() ? "" : ";", thing, count});
    OpenWith("BoxOpenUIPanel", "SetGetItems", {0, text});
  }
};
REGISTER(TongxingzhengSelectUIPanel);
