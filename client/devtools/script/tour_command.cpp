#include <filesystem>
#include <set>

#include "base/log.h"
#include "base/text.h"
#include "behaviour/links/hyperlink_manager.h"
#include "core/config/panel_tables.h"
#include "devtools/check/complaints.h"
#include "devtools/check/longest_names.h"
#include "devtools/script/command.h"
#include "devtools/script/on_screen.h"
#include "devtools/script/payments.h"
#include "platform/device/files.h"
#include "platform/draw/camera.h"
#include "platform/text/text.h"
#include "ui/panels/panel_manager.h"
#include "ui/panels/turns.h"

// tour SHARE OF LINES PICTURES [PANELS...]: every panel of the game, or one of them in so many, at the sizes of three
// kinds of screens. LINES is a folder: the script PANEL.txt anywhere in it says what has to be before the panel makes
// sense, and may open it. "tour.txt" comes before all of them, at each size. Tells what a player would find wrong on
// them, and what they have left in the log.
struct TourCommand : ScriptCommand {
  Routine Run() override {
    const int share = int(Number(1, 0)), of = std::max(1, int(Number(2, 1)));
    const std::string lines = Word(3, "the folder of the scripts"), pictures = Word(4, "the folder for the pictures");
    std::map<std::string, std::string> scripts;
    for (auto& file : std::filesystem::recursive_directory_iterator(lines))
      scripts[file.path().filename().string()] = file.path().string();

    std::vector<std::string> panels;
    for (const ClassInfo* info : ClassesOf(typeid(UIBase)))
      if (info->type != &typeid(UIBase) &&
          (words.size() <= 5 || std::ranges::find(words.begin() + 5, words.end(), info->name) != words.end()))
        panels.emplace_back(info->name);
    if (Ref<Camera> world = Camera::Main()) world->cullingMask = Layers(0);  // drawing it would take most of the time
    for (const char* size : {"1280x720", "1024x768", "2436x1125"}) {
      co_await RunScriptLine("size " + std::string(size));
      if (scripts.contains("tour.txt")) co_await RunLines(Files::Read(scripts["tour.txt"]));
      // the main screen, before others change what it shows
      std::ranges::stable_partition(panels, &PanelManager::IsOpen);
      for (size_t i = size_t(share); i < panels.size(); i += size_t(of)) {
        const std::string panel = panels[i],
                          script = scripts.contains(panel + ".txt") ? Files::Read(scripts[panel + ".txt"]) : "";
        std::string error;
        try {
          co_await Visit(panel, script, pictures + "/" + panel + "_" + size + ".png");
        } catch (const std::exception& thrown) {
          error = thrown.what();
        }
        if (!error.empty()) wrong_ += "\n" + panel + " at " + size + ": " + error;
      }
    }
    answer.Add("panels", int(panels.size()));
    if (!wrong_.empty()) throw ScriptError(wrong_);
  }

  Routine RunLines(std::string script) {
    for (std::string_view line : Split(script, '\n')) {
      if (Trim(line).empty() || line.starts_with('#')) continue;
      if (line.starts_with("server ")) Payments::Instance()->Excuse();  // it sets the stage
      co_await RunScriptLine(std::string(Trim(line)));
    }
  }
  Routine Visit(std::string panel, std::string script, std::string picture) {
    Turns::KeepQuiet(true);  // whatever the one before has brought
    Payments::Instance()->Excuse();
    // tasks that go on by themselves would open their own screens
    HyperlinkManager::EndHyperlink();
    HyperlinkManager::ClearData();
    const LogCounts before = CountedLogs();
    const bool isAlwaysOpen = PanelManager::IsOpen(panel);  // with every scene, and other panels need it
    std::set<std::string> usual;
    for (const Ref<UIBase>& open : PanelManager::OpenPanels()) usual.insert(open->uiName);
    co_await RunLines(script);
    if (script.find("wait closed " + panel) != script.npos) co_return;  // it has come and gone
    if (!PanelManager::IsOpen(panel)) co_await RunScriptLine("open " + panel);
    co_await UntilScreensRest();
    co_await RunScriptLine("picture " + picture);
    std::string wrong;
    const std::vector<std::string> complaints = Complaints(FindOpenPanel(panel));
    for (const std::string& complaint : complaints) wrong += "\n  " + complaint;
    // and once more with longer names
    if (const auto before = ShowLongestNames(FindOpenPanel(panel)); !before.empty()) {
      co_await UntilScreensRest();
      bool isNew = false;
      for (const std::string& complaint : Complaints(FindOpenPanel(panel)))
        if (std::ranges::find(complaints, complaint) == complaints.end()) {
          wrong += "\n  " + complaint + ", a name that it may show";
          isNew = true;
        }
      if (isNew) co_await RunScriptLine("picture " + ReplaceAll(picture, ".png", "_names.png"));
      for (auto& [text, caption] : before) text->SetText(caption);
    }
    if (!isAlwaysOpen) PanelManager::DestroyPanel(panel);
    // what its script has opened, or it has by itself
    for (const Ref<UIBase>& open : std::vector(PanelManager::OpenPanels()))
      if (!usual.contains(open->uiName) && !ConfigManager::Get<PreloadPanelCfgLoader>()->isPreloadPanel(open->uiName))
        PanelManager::DestroyPanel(open->uiName);
    co_await NextFrame();
    if (!isAlwaysOpen && PanelManager::IsOpen(panel)) wrong += "\n  does not close";
    const LogCounts after = CountedLogs();
    if (after.errors > before.errors) wrong += "\n  error in the log: " + after.lastError;
    if (after.warnings > before.warnings) wrong += "\n  warning in the log: " + after.lastWarning;
    if (!wrong.empty()) throw ScriptError(wrong);
  }
  std::string wrong_;
};
REGISTER_AS(TourCommand, "script tour");
