#include "packer/sheets/panel_sheet.h"
#include "packer/sheets/samples.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/panels/ui_base.h"

// Makes the screens. "ui/giftpanel.bundle" contains the template "GiftPanel" for each class of panels, and for each
// sheet in content/panels/ without a class. Sheets whose class isn't a panel go into the resources.
class SheetMaker : public Maker {
  int Version() const override { return 14; }
  // Returns the class whose name is almost the panel's, because a sheet without a class may be a spelling mistake.
  static std::string NearestClass(const std::string& panel, const std::set<std::string, std::less<>>& classes) {
    constexpr size_t slip = 2;
    return FindClass(panel) ? "" : Nearest(panel, classes, slip);
  }
  void Plan(Packer& packer) override {
    if (packer.Files("look", ".txt").empty()) return;  // no look to make screens with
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
