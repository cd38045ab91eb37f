#include "packer/sheets/panel_sheet.h"
#include "packer/sheets/samples.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/panels/ui_base.h"

// The screens: "ui/giftpanel.bundle" holds the template "GiftPanel" for each class of panels, and for each
// sheet in content/panels/ whose panel has no class of its own. A sheet whose class is no panel is among the resources.
class SheetMaker : public Maker {
  int Version() const override { return 14; }
  // Screens without a class of their own are called like no other.
  static std::string NearestClass(const std::string& panel, const std::set<std::string, std::less<>>& classes) {
    constexpr size_t slip = 2;
    return FindClass(panel) ? "" : Nearest(panel, classes, slip);
  }
  void Plan(Packer& packer) override {
    if (packer.Files("look", ".txt").empty()) return;  // nothing that screens could be made of
    std::set<std::string> panels;
    for (const ClassInfo* info : ClassesOf(typeid(UIBase)))
      if (info->name != "UIBase") panels.emplace(info->name);
    const std::set<std::string, std::less<>> classes(panels.begin(), panels.end());
    for (const std::string& file : packer.Files("panels", ".sheet"))
      if (!IsA<LoopViewPoolCell>(FindClass(StemOf(file)))) panels.insert(StemOf(file));
    for (const std::string& panel : panels) {
      const bool isPanel = !FindClass(panel) || IsA<UIBase>(FindClass(panel));
      packer.Add(isPanel ? "ui/" + LowerCase(panel) + ".bundle" : "resources.bundle", {{panel, "NodeTemplate"}},
          [panel, nearest = NearestClass(panel, classes)](NewBundle& bundle) {
        if (!nearest.empty())
          throw ContentError(bundle.Files("panels", "/" + panel + ".sheet")[0], 0,
              "there is no screen " + panel + "; the nearest is \"" + nearest + "\"");
        MsgWriter out;
        PanelSheet sheet(bundle, panel);
        Write(out, sheet.Make());
        if (sheet.IsRight()) bundle.Add(panel, "NodeTemplate", std::move(out.data));
        else bundle.AddIfNew(panel, "NodeTemplate", std::move(out.data));
      });
    }
  }
};
REGISTER(SheetMaker);
