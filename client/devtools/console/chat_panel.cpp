#include <deque>

#include "core/managers.h"
#include "core/start/state_controller_manager.h"
#include "devtools/console/console.h"
#include "platform/device/files.h"
#include "platform/input/input.h"
#include "platform/text/input_field.h"
#include "ui/panel.h"

struct ChatPanelManifest {
  WIDGET(TriggerListener, closebtn);
  WIDGET(InputField, input);
  WIDGET(TriggerListener, sendbtn);
  WIDGET(ScrollRect, scroll);
  WIDGET(Text, log);
  WIDGET(InputField, import_path);    // a file with a command in each line
  WIDGET(TriggerListener, execute);
};

// The developers' console: commands for the game server, and its answers. It exists only where the setting
// "gm_console" is on.
//
//   client              tells where the player is and what the game is about, here
//   play_movie NAME     also plays that film here
//   @TEXT               for the part of the server that talks to clients
//   anything else       a command of the game master
class ChatPanel : public UIBase {
  using enum SERVER_CUSTOM_MESSAGE_ENUM;
  static constexpr size_t kLines = 60;

  ChatPanelManifest ui;
  std::deque<std::string> lines_;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.closebtn, {this, [this](int, Ref<Node>) { Close(); }});
    SetBtnClick(ui.sendbtn, {this, [this](int, Ref<Node>) { Submit(); }});
    SetBtnClick(ui.execute, {this, [this](int, Ref<Node>) { RunFile(); }});
  }
  void OnStart() override { if (ui.input) ui.input->Focus(); }
  void Register() override {
    Listen(SERVER_CUSTOMMSG_SYSINFO, {this, &ChatPanel::OnSysInfo});
    Listen(SERVER_CUSTOMMSG_CLIENT_GM, {this, &ChatPanel::OnCusInfo});
  }

  void OnUpdate() override {
    if (!ui.input || !ui.input->HasFocus()) return;
    if (Input::WentDown("Return")) Submit();
    if (Input::WentDown("Up")) ui.input->text = Console::Instance()->Earlier();
    if (Input::WentDown("Down")) ui.input->text = Console::Instance()->Later();
  }

  void Submit() {
    const std::string line = ui.input->text;
    ui.input->text = "";
    ui.input->Focus();
    if (line.empty()) return;
    Console::Instance()->Remember(line);
    Write("> " + PlainText(line));
    Send(line);
  }

  void Send(const std::string& line) {
    if (line.starts_with('@')) return NetworkManager::SendCustom(CLIENT_CUSTOM_MESSAGE_ENUM::CLIENT_CUSTOMMSG_CLIENT_GM, {line.substr(1)});
    if (line == "client") return TellState();
    if (line.starts_with("play_movie ")) CallManager("CutsceneManager", "Play", {line.substr(11)});
    NetworkManager::SendGMCommand(line);
  }

  void RunFile() {
    const std::string path = ui.import_path->text;
    if (!Files::Exists(path)) return WriteColored("red", "there is no file " + path);
    const std::string text = Files::Read(path);
    for (std::string_view line : Split(text, '\n'))
      if (line = Trim(line); !line.empty()) Send(std::string(line));
  }

  void TellState() {
    PooledList place;
    CallManager("EntityManager", "MainPlayerPosition", place);  // answers with a text
    if (place->Count() == 0) return WriteColored("red", "could not find player entity");
    WriteColored("green", "player position is ------> " + place->GetValueToString(0));
    Ref<IState> state = StateControllerManager::CurrentState();
    const ClassInfo* info = state ? FindClass(typeid(*state)) : nullptr;
    WriteColored("green", "current state is ------> " + std::string(info ? info->name : ""));
  }

  // ---- what the server says

  void OnSysInfo(SERVER_CUSTOM_MESSAGE_ENUM, QuickVarList& args) {
    constexpr int reply = 99;
    if (args.GetInt(0) != reply) return;
    const std::string text = args.GetValueToString(1);
    if (text.find("failed") != text.npos) WriteColored("red", text);
    else if (text.find("succeed") != text.npos) WriteColored("green", text);
    else Write(text);
    for (int i = 2; i < args.Count(); ++i) WriteColored("green", args.GetValueToString(i));
  }

  // It may call the few functions of GMFuncs, and no others.
  void OnCusInfo(SERVER_CUSTOM_MESSAGE_ENUM, QuickVarList& args) {
    const std::string line = args.GetValueToString(1);
    const std::vector<std::string_view> words = Split(line, ' ');
    if (words[0] == "close" && words.size() == 2) Write(CloseByName(std::string(words[1])));
  }
  static std::string CloseByName(const std::string& panel) {
    Ref<UIBase> open = PanelManager::GetPanel(panel);
    if (open) open->OnCloseEvent();
    return "panel " + panel + (open ? " is closed" : " not open");
  }

  // ---- the log

  void WriteColored(const std::string& color, const std::string& text) { Write("<color=" + color + ">" + text + "</color>"); }
  void Write(const std::string& text) {
    lines_.push_back(text);
    if (lines_.size() > kLines) lines_.pop_front();
    std::string all;
    for (const std::string& line : lines_) all += (all.empty() ? "" : "\n") + line;
    SetText(ui.log, all);
    StartRoutine(ScrollDown());
  }
  Routine ScrollDown() {  // once the text has its size
    co_await NextFrame();
    if (ui.scroll) ui.scroll->SetNormalizedPosition(0, 1);
  }
};
REGISTER(ChatPanel);
