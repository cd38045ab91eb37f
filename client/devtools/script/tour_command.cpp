#include <filesystem>
#include <set>

#include "base/log.h"
#include "base/text.h"
#include "behaviour/links/hyperlink_manager.h"
#include "core/config/panel_tables.h"
#include "devtools/check/complaints.h"
#include "devtools/check/exceptions.h"
#include "devtools/check/greatest_values.h"
#include "devtools/check/longest_texts.h"
#include "devtools/check/pulled_lists.h"
#include "devtools/check/said_there.h"
#include "devtools/script/command.h"
#include "devtools/script/on_screen.h"
#include "login/platform/user.h"
#include "platform/device/files.h"
#include "platform/draw/camera.h"
#include "platform/text/text.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/look/open_window.h"
#include "ui/pages/tab_host.h"
#include "ui/panels/out_of_sight.h"
#include "ui/panels/panel_manager.h"
#include "ui/pictures/simage.h"

// Returns the words for "open" for each page: the screen with its tab, and the page. If several screens have it,
// returns the one with most tabs, because the page has the least room there.
static std::map<std::string, std::string> WaysToPages() {
  struct Host {
    std::string name;
    int tabs = 0;
  };
  std::map<std::string, Host> hosts;
  for (const ClassInfo* info : ClassesOf(typeid(UIBase))) {
    std::vector<std::string> pages;
    for (const Widget& widget : info->Declared().widgets)
      if (widget.kind == "TriggerListener" && !widget.cell.empty())
        for (std::string_view page : Split(widget.cell, ',')) pages.emplace_back(Trim(page));
    for (const std::string& page : pages)
      if (Host& host = hosts[page]; host.tabs < std::ssize(pages)) host = {std::string(info->name), int(pages.size())};
  }
  std::map<std::string, std::string> ways;
  for (auto& [page, host] : hosts) {
    ways[page] = host.name + " " + page;
    for (auto around = hosts.find(host.name); around != hosts.end(); around = hosts.find(around->second.name))
      ways[page] = around->second.name + " " + ways[page];
  }
  return ways;
}

// Returns the open books. Panels that open and close by themselves can't be closed by players.
static OutOfSight::Panels OpenBooks() {
  OutOfSight::Panels books;
  for (const Ref<UIBase>& open : PanelManager::OpenPanels())
    if (open && open->node->GetBelow<OpenWindow>() && open->node->FindBelow("Close")) books.insert(open->uiName);
  return books;
}

// tour SHARE OF SCRIPTS PICTURES [PANELS...]: checks every panel of the game, or part SHARE of OF, on four sizes of
// screens. SCRIPTS is a folder. A script PANEL.txt anywhere in it prepares a panel, and may open it; "tour.txt" runs
// first at each size. A page opens with its tab, like for players.
// Reports faults that players would see on the panels, and new errors in the log.
// If PICTURES ends with ".txt", it checks nothing and opens all panels on one size. It writes their texts and the names
// of their pictures to that file, also those that players must scroll to.
struct TourCommand : ScriptCommand {
  Routine Run() override {
    const int share = int(Number(1, 0)), of = std::max(1, int(Number(2, 1)));
    const std::string scriptFolder = Word(3, "the folder of the scripts"),
                      pictures = Word(4, "the folder for the pictures");
    std::map<std::string, std::string> scripts;
    for (auto& file : std::filesystem::recursive_directory_iterator(scriptFolder))
      scripts[file.path().filename().string()] = file.path().string();

    std::vector<std::string> panels;
    int all = 0;
    for (const ClassInfo* info : ClassesOf(typeid(UIBase)))
      if (info->type != &typeid(UIBase) &&
          (words.size() <= 5 || std::ranges::find(words.begin() + 5, words.end(), info->name) != words.end()) &&
          all++ % of == share)
        panels.emplace_back(info->name);
    // The world isn't drawn, because that would take most of the time.
    if (Ref<Camera> world = Camera::Main()) world->cullingMask = Layers(0);
    const std::string smallest = "1024x768";
    const bool writes = pictures.ends_with(".txt");
    for (const std::string size : {"1280x720", smallest.c_str(), "1280x800", "2436x1125"}) {
      co_await RunScriptLine("size " + size);
      if (scripts.contains("tour.txt")) co_await RunFile(scripts["tour.txt"]);
      // starts with the main screen, before other panels change it
      std::ranges::stable_partition(panels, &PanelManager::IsOpen);
      for (const std::string& panel : panels) {
        const std::string scriptFile = scripts.contains(panel + ".txt") ? scripts[panel + ".txt"] : "";
        const std::string picture = writes ? "" : pictures + "/" + panel + "_" + size + ".png";
        std::string error;
        try {
          co_await Visit(panel, scriptFile, picture, size == smallest);
        } catch (const std::exception& thrown) { error = thrown.what(); }
        if (!error.empty()) wrong_ += "\n" + panel + " at " + size + ": " + error;
      }
      if (!writes) continue;
      Files::Write(pictures, shown_);
      co_return;
    }
    answer.Add("panels", int(panels.size()));
    if (!wrong_.empty()) throw ScriptError(wrong_);
  }

  std::string BehindItsTab(const std::string& line) const {
    const std::vector<std::string_view> words = Split(line, ' ');
    const auto way = words[0] == "open" && words.size() > 1 ? ways_.find(std::string(words[1])) : ways_.end();
    return way == ways_.end() ? line : "open " + way->second + line.substr(5 + words[1].size());
  }
  Routine RunLine(std::string line) { co_await RunScriptLine(BehindItsTab(line)); }
  // Adds the file and line to errors.
  Routine RunFile(std::string file) {
    const std::string script = Files::Read(file);
    int number = 0;
    for (std::string_view line : Split(script, '\n')) {
      ++number;
      if (Trim(line).empty() || line.starts_with('#')) continue;
      std::string error;
      try {
        co_await RunLine(std::string(Trim(line)));
      } catch (const std::exception& thrown) { error = thrown.what(); }
      if (!error.empty()) throw ScriptError(Format("{0}:{1}: {2}", {file, number, error}));
    }
  }
  Routine Visit(std::string panel, std::string scriptFile, std::string picture, bool isSmallest) {
    co_await RunLine("quiet but " + panel);  // panels that the one before has opened
    // automatic quests would open their own screens
    HyperlinkManager::EndHyperlink();
    HyperlinkManager::ClearData();
    const LogCounts before = CountedLogs();
    const bool isAlwaysOpen = PanelManager::IsOpen(panel);  // it opens with every scene, and other panels need it
    std::map<std::string, UILAYER> usual;
    for (const Ref<UIBase>& open : PanelManager::OpenPanels()) usual.emplace(open->uiName, open->uiLayer);
    if (!scriptFile.empty()) co_await RunFile(scriptFile);
    const bool endsClosed =
        !scriptFile.empty() && Files::Read(scriptFile).find("wait closed " + panel) != std::string::npos;
    if (endsClosed) co_return;
    if (!PanelManager::IsOpen(panel)) co_await RunLine("open " + panel);
    if (!PanelManager::IsOpen(panel) && ways_.contains(panel))  // its screen needs other arguments
      if (auto host = GetPanel(ways_.at(panel).substr(0, ways_.at(panel).find(' '))).As<TabHost>())
        host->ShowPage(panel);
    co_await UntilScreensRest();
    OutOfSight others;  // hides other books and dialogs if this panel can't be seen
    if (IsUnseen(FindOpenPanel(panel))) {
      OutOfSight::Panels books = OpenBooks();
      books.erase(panel);
      others.Hide(std::move(books));
      co_await UntilScreensRest();
    }
    std::string& wrong = wrongHere_ =
        IsUnseen(FindOpenPanel(panel)) ? "\n  isn't visible, because other panels hide it" : "";
    if (picture.empty()) co_await WriteDown(panel);
    else co_await Check(panel, picture, isSmallest, isAlwaysOpen);
    if (!isAlwaysOpen) PanelManager::DestroyPanel(panel);
    // closes panels that it or its script has opened
    for (const Ref<UIBase>& open : std::vector(PanelManager::OpenPanels()))
      if (!usual.contains(open->uiName) && !ConfigManager::Get<PreloadPanelCfgLoader>()->isPreloadPanel(open->uiName))
        PanelManager::DestroyPanel(open->uiName);
    for (auto& [name, layer] : usual)  // opens those again that were closed for it
      if (!PanelManager::IsOpen(name) && ConfigManager::Get<PreloadPanelCfgLoader>()->isPreloadPanel(name))
        PanelManager::OpenPanel(name, layer);
    co_await NextFrame();
    if (!isAlwaysOpen && PanelManager::IsOpen(panel)) wrong += "\n  does not close";
    const LogCounts after = CountedLogs();
    if (after.errors > before.errors) wrong += "\n  error in the log: " + after.lastError;
    if (after.warnings > before.warnings) wrong += "\n  warning in the log: " + after.lastWarning;
    if (!wrong.empty()) throw ScriptError(wrong);
  }
  Routine Check(std::string panel, std::string picture, bool isSmallest, bool isAlwaysOpen) {
    co_await RunScriptLine("picture " + picture);
    const std::vector<std::string> complaints = Complaints(FindOpenPanel(panel));
    for (const std::string& complaint : complaints) wrongHere_ += "\n  " + complaint;
    // check it again with the longest names and numbers
    if (const auto before = ShowLongestTexts(FindOpenPanel(panel)); !before.empty()) {
      co_await LookAgain(panel, complaints, picture, "names");
      for (auto& [text, caption] : before) text->SetText(caption);
    }
    if (isSmallest && !isAlwaysOpen) {
      co_await PullItsLists(panel);
      // on the smallest screen, also check it with a player who has everything
      if (IsShown(panel)) co_await LookRicher(panel, complaints, picture);
    }
  }
  // Writes down what the panel shows, at the beginning and at the end of its lists.
  Routine WriteDown(std::string panel) {
    std::set<std::string> shown;
    for (const bool isAtEnd : {false, true}) {
      const Ref<Node> root = FindOpenPanel(panel);
      for (const Ref<LoopScrollView>& list : root->GetAllBelow<LoopScrollView>(false))
        if (isAtEnd && list->totalCount > 0) list->RefillCells(list->totalCount - 1);
      if (isAtEnd) co_await UntilScreensRest();
      if (!IsShown(panel)) break;
      for (const Ref<Text>& text : root->GetAllBelow<Text>(false)) shown.insert(ReplaceAll(text->Caption(), "\n", " "));
      for (const Ref<PictureByName>& picture : root->GetAllBelow<PictureByName>(false)) shown.insert(picture->Name());
    }
    for (const std::string& each : shown) shown_ += panel + '\t' + each + '\n';
  }
  Routine PullItsLists(std::string panel) {
    co_await OpenAnew(panel);
    if (!IsShown(panel)) co_return;
    const PulledLists lists(*GetPanel(panel).As<UIBase>());
    co_await NextFrame();
    co_await OpenAnew(panel);
    if (!IsShown(panel)) co_return;
    for (const std::string& wrong : lists.NotAtTheirStart())
      if (!IsMeant(panel, wrong)) wrongHere_ += "\n  " + wrong;
  }
  // Checks the panel with the greatest values. Its texts must be the same whether the player got them while it was open
  // or before. Some panels close by themselves meanwhile.
  Routine LookRicher(std::string panel, std::vector<std::string> known, std::string picture) {
    co_await OpenAnew(panel);
    const GreatestValues values;
    co_await UntilScreensRest();
    if (!IsShown(panel)) co_return;
    SaidThere before = WhatIsSaid(panel);
    co_await OpenAnew(panel);
    co_await LookAgain(panel, known, picture, "values");
    if (!IsShown(panel)) co_return;
    const SaidThere anew = WhatIsSaid(panel);
    std::erase_if(before, [&](auto& each) { return !anew.contains(each.first); });  // some texts appear a moment later
    if (OtherThan(before, anew, anew, "").empty()) co_return;
    constexpr int moreThanASecond = 40;
    for (int frame = 0; frame < moreThanASecond; ++frame) co_await NextFrame();
    co_await OpenAnew(panel);
    if (!IsShown(panel)) co_return;
    const std::string when = "it doesn't follow the player's data: opened anew,";
    if (const std::string stale = OtherThan(before, anew, WhatIsSaid(panel), when); !IsMeant(panel, stale))
      wrongHere_ += stale;
  }
  Routine OpenAnew(std::string panel) {
    Ref<UIBase> screen = GetPanel(panel).As<UIBase>();
    if (!screen) co_return;  // it has closed by itself
    PooledList arguments;
    arguments->AddVarlist(screen->Data());
    screen->Refresh(arguments);
    co_await UntilScreensRest();
  }
  // Checks again, and reports only new faults. `with` says what has changed.
  Routine LookAgain(std::string panel, std::vector<std::string> known, std::string picture, std::string with) {
    co_await UntilScreensRest();
    if (!IsShown(panel)) co_return;  // it has closed by itself
    std::string more;
    for (const std::string& complaint : Complaints(FindOpenPanel(panel)))
      if (std::ranges::find(known, complaint) == known.end())
        more += "\n  " + complaint + ", with the greatest " + with;
    wrongHere_ += more;
    if (!more.empty()) co_await RunScriptLine("picture " + ReplaceAll(picture, ".png", "_" + with + ".png"));
  }

  const std::map<std::string, std::string> ways_ = WaysToPages();
  std::string shown_;  // a line for each text or picture: "PANEL	Take it"
  std::string wrong_, wrongHere_;  // faults of all panels, and of the current one
};
REGISTER_AS(TourCommand, "script tour");
