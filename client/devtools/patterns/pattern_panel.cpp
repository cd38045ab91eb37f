/*
 * Fills a panel with examples of widgets and shows in one line of text what was done last. Init
 * reads the widgets and attaches the handlers, and OnStart gives the widgets their contents.
 * ShowRow fills a cell of the list for a given index, and OnChoose goes the other way, from a
 * button to its row. Clicks, links and drops end in Say, which overwrites the line.
 */
#include "ui/drag/drag_and_drop.h"
#include "ui/panel.h"
#include "ui/text/rich_text.h"
#include "ui/text/time_left.h"
#include "ui/text/ugui_rich_text.h"

struct PatternCellManifest {
  WIDGET(SImage, icon);
  WIDGET(Text, name);
  WIDGET(Text, note);
  WIDGET(TriggerListener, choose);
};
class PatternCell : public CellOf<PatternCellManifest> {};
REGISTER(PatternCell);

struct PatternPanelManifest {
  // ShowRow casts the cells to PatternCell, so the type named here has to match that cast.
  WIDGET(LoopVerticalScrollView, list, PatternCell);
  WIDGET(UGUIRichText, talk);
  WIDGET(RichText, report);
  WIDGET(Dragme, thing);
  WIDGET(Dropme, place);
  WIDGET(Text, fair);
  WIDGET(TriggerListener, hold);
  WIDGET(Text, said);  // shows the last action
};

// Examples of widgets for developers: a long list, texts with links and emoji, times, something to drag and something
// to hold. To see it in a script, use `open PatternPanel`.
class PatternPanel : public UIBase {
  HANDLER(OnChoose);  // for the button of each row
  PatternPanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    ui.list->SetHandler({this, &PatternPanel::ShowRow});
    HrefClickHandler follow{this, [this](const std::string& link) { Say("followed " + link); }};
    ui.talk->onHrefClick = ui.report->onHrefClick = follow;
    ui.place->OnDropHandler = {this, [this](Ref<Node> dragged, Ref<Node>) { Say("dropped " + dragged->name); }};
    SetButton(ui.hold, PointerKind::Submit, {this, [this] { Say("held"); }});
    SetBtnClick(ui.hold, {this, [this] { Say("tapped"); }});
  }
  void OnStart() override {
    ui.list->Resume(10000);
    // 2 * 86400 + 3600 seconds are two days and one hour.
    ShowTimeLeft(ui.fair, ServerTimeIn(2 * 86400 + 3600), ActivityTime);
    ui.talk->text = "Aunt Hua: Fresh pears .61. Bring " +
        Format(UGUIRichText::hrefpix, {"24608AFF", "item,20210012", "[Lotus Flower]"}) + " to the bridge house .88.";
    ui.report->text = "Lin Yue has won <a href=20000031><color=#6B3F92>Ridge Greatblade</color></a> at the old well.";
  }

  // Sets the icon and both texts at each call, so nothing is left over if the cell showed another
  // row before.
  void ShowRow(Ref<LoopViewPoolCell> cell, int index) {
    static const char* const icons[] = {"sword", "herbs", "scroll", "lantern", "bread", "fox"};
    auto& widgets = cell.As<PatternCell>()->ui;
    // The 6 is the length of `icons` and must change with it. The last row has index 9999, and
    // 9999 % 6 = 3 gives "lantern".
    SetPhoto(widgets.icon, icons[index % 6]);
    SetText(widgets.name, "Row " + std::to_string(index + 1));
    SetText(widgets.note, index % 2 ? "Filled when it came into view" : "One of ten thousand");
  }
  void OnChoose(int, Ref<Node> button) { Say("chose row " + std::to_string(ui.list->GetIndex(button) + 1)); }
  void Say(const std::string& what) { SetText(ui.said, what); }
};
REGISTER(PatternPanel);
