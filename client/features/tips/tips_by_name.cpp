// Tables, servers and other panels ask for the tips of wings and runes by names of their own. The common cards show
// them.
#include "ui/items/tips_util.h"
#include "ui/panel.h"

class NamedTips : public UIBase {
 protected:
  // Opened with what they are about, or told so afterwards.
  void OnStart() override {
    if (Data().Count() > 0) ShowCard(Data());
  }
  void ShowCard(QuickVarList& args) {
    const auto [thing] = ArgumentsAs<Ref<NetObject>>(args);
    const auto [id] = ArgumentsAs<int>(args);
    Close();
    if (thing) {
      TipsUtil::OnlyShowTipsByNetObj(thing);
    } else {
      TipsUtil::OnlyShowTipsByID(id);
    }
  }
};

class WingContrastPanel : public NamedTips {
  OPERATION(ShowWingsTips);
  void ShowWingsTips(QuickVarList& args) { ShowCard(args); }
};
REGISTER(WingContrastPanel);

class RuneTipsPanel : public NamedTips {
  OPERATION(SetRunIdMessage);
  OPERATION(SetRunNetObjectMessage);
  void SetRunIdMessage(QuickVarList& args) { ShowCard(args); }
  void SetRunNetObjectMessage(QuickVarList& args) { ShowCard(args); }
};
REGISTER(RuneTipsPanel);
