#include "base/text.h"
#include "ui/pages/tab_host.h"
#include "ui/panel.h"

// The window about allies. It passes its arguments on to its page, which shows the ally with that ID. If an argument is
// the name of a panel, that panel opens above it.
class BeautySelectPanel : public TabHost {
  void Init() override {
    TabHost::Init();
    SetBtnClick({node, "Exit"}, {this, [this] { Close(); }});
  }
  void OnStart() override {
    PooledList all;
    all->AddVarlist(Data());
    ShowPage("BeautyPanel", all);
    const auto [page, further] = Given<std::string, std::string>();
    if (further == "PerfusionMainPanel") {
      CallPanel("BeautyPanel", "DoOpenPerfuSion");
      return;
    }
    if (further == "BeautyPrimordialUIPanel") {
      CallPanel("BeautyPanel", "DoPrimordiaClick");
      return;
    }
    for (int i = 1; i < Data().Count(); ++i)
      if (const std::string panel = Data().GetString(i); !panel.empty() && ParseInt(panel) == 0) OpenPanel(panel);
  }
};
REGISTER(BeautySelectPanel);
