/*
 * Records what the open screens show while a script runs, as lines with tabs between panel, path
 * and content. Look runs once for each step: it first compares the waiting offers with those of
 * the step before, then describes the widgets of the panels of interest. Add drops repeated lines
 * and keeps the order of first appearance, which Lines returns.
 */
#include "devtools/check/what_it_shows.h"

#include <algorithm>

#include "base/text.h"
#include "core/ask.h"
#include "core/config/panel_tables.h"
#include "devtools/script/on_screen.h"
#include "net/net_object_manager.h"
#include "platform/text/markup.h"
#include "platform/text/text.h"
#include "platform/widgets/describe.h"
#include "platform/widgets/selectable.h"
#include "tables/items.h"
#include "things/things.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panels/panel_manager.h"
#include "ui/pictures/simage.h"
#include "ui/widgets/shortcuts.h"

// The whole line is compared, so the same text under another path gets its own line.
void WhatItShows::Add(std::string line) {
  if (std::ranges::find(lines_, line) == lines_.end()) lines_.push_back(std::move(line));
}

// Line breaks become spaces, because Lines puts each entry on one line.
static std::string Quoted(const std::string& text) { return '"' + ReplaceAll(WithoutMarkup(text), "\n", " ") + '"'; }

// Describes a widget. Widgets on a button are described separately.
static std::string InWords(const WidgetNote& widget) {
  // An empty result makes Look skip the widget.
  if (widget.node->Get<Text>()) return widget.text.empty() ? "" : Quoted(widget.text);
  std::string all = widget.value;
  if (Ref<PictureByName> picture = widget.node->Get<PictureByName>();
      // Each item has a picture for its quality.
      picture && !picture->Name().empty() && !picture->Name().starts_with("quality_"))
    all += " shows " + picture->Name();
  if (widget.node->Get<Selectable>() && IsGrey(widget.node)) {
    const Ref<LoopScrollView> list = widget.node->GetAbove<LoopScrollView>();  // rows may differ, so name the row
    // Rows are counted from 1 here, so index 2 is called row 3.
    all += list ? Format(" grey in row {0}", {list->GetIndex(widget.node) + 1}) : " grey";
  }
  if (widget.obstacle == "switched off") all += " takes no taps";
  return std::string(Trim(all));
}

// Returns false for the main screen, where many things come and go. Each feature has its button in the menu anyway.
static bool IsOfInterest(const UIBase& panel) {
  // Panels in the preload table are left out, except for this one, which is let through by name.
  return panel.node->IsActive() &&
      (panel.uiName == "CityFunctionIconUIPanel" ||
          !ConfigManager::Get<PreloadPanelCfgLoader>()->isPreloadPanel(panel.uiName));
}

std::vector<std::string> WhatIsOffered() {
  if (!GetPanel("CityPromptUIPanel")) return {};
  const std::string all = AskPanel<std::string>("CityPromptUIPanel", "Offers");
  std::vector<std::string> offers;
  // Splits the panel's answer and keeps its order: "A, B," gives "A" and "B", without an empty
  // third offer.
  for (std::string_view offer : Split(all, ','))
    if (!Trim(offer).empty()) offers.emplace_back(Trim(offer));
  return offers;
}
// If the last step had A and B and now B and C are waiting, C has come and A has gone. The two
// tabs leave the path column empty.
void WhatItShows::LookForOffers(const std::string& line) {
  const std::vector<std::string> all = WhatIsOffered();
  std::set<std::string> offers(all.begin(), all.end());
  for (auto& offer : offers)
    if (!offers_.contains(offer)) Add(Format("{0}\t\thas come before \"{1}\"", {offer, line}));
  for (auto& offer : offers_)
    if (!offers.contains(offer)) Add(Format("{0}\t\thas gone before \"{1}\"", {offer, line}));
  // This must come last, since both loops need the offers of the step before.
  offers_ = std::move(offers);
}

void WhatItShows::Look(const std::string& line) {
  if (!PanelManager::Existing()) return;
  LookForOffers(line);
  for (const Ref<UIBase>& open : PanelManager::OpenPanels()) {
    if (!IsOfInterest(*open)) continue;
    for (const WidgetNote& widget : DescribeWidgets(Ref<Node>(open->node)))
      if (const std::string now = InWords(widget); !now.empty())
        Add(Format("{0}\t{1}\t{2}", {open->uiName, widget.path, now}));
  }
}

std::string WhatItShows::Lines() const {
  std::string all;
  for (const std::string& line : lines_) all += line + '\n';
  return all;
}
