#include <sstream>

#include "behaviour/shows/cutscene_manager.h"
#include "core/start/state_controller_manager.h"
#include "devtools/console/console.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "platform/device/files.h"
#include "platform/input/input.h"
#include "platform/text/input_field.h"
#include "records/notices.h"
#include "ui/panel.h"

struct ChatPanelManifest {
  WIDGET(TriggerListener, m_closeBtn, "Image/closebtn");
  WIDGET(ScrollRect, m_scrollrect, "Scroll View");
  WIDGET(Text, m_text, "Scroll View/Viewport/Content/Text");  // the log
  WIDGET(InputField, m_input, "input");
  WIDGET(TriggerListener, m_sendBtn, "sendbtn");
  WIDGET(TriggerListener, m_batchBtn, "batch");
  WIDGET(Rect, Batch, "Batch");  // runs a file with many commands, and shows its own log
  WIDGET(InputField, m_import, "Batch/import_path");  // the path of the file
  WIDGET(TriggerListener, m_importBtn, "Batch/import");
  WIDGET(TriggerListener, m_executeBtn, "Batch/execute");
  WIDGET(TriggerListener, m_closebatch, "Batch/Image/closebtn");
  WIDGET(Text, batchText, "Batch/Scroll View1/Viewport/Content/Text");
};

// The developers' console: sends commands to the game server and shows its replies. It exists only if the setting
// "gm_console" is on.
//
//   client              shows the player's position and the state of the game
//   play_movie NAME     also plays that film here
//   @TEXT               a command for the part of the server that handles clients
//   anything else       a server command
class ChatPanel : public UIBase {
  using enum SERVER_CUSTOM_MESSAGE_ENUM;

  ChatPanelManifest ui;
  Ref<Text> log_;        // the current log
  float height_ = 1;     // the height of a line
  bool islock_ = false;  // the log has been scrolled to its end since the last reply
  std::string path_;     // of the chosen file

  void Init() override {
    ReadManifest(ui);
    log_ = ui.m_text;
    log_->text = "-";
    height_ = log_->PreferredHeight();
    log_->text = "";
    SetBtnClick(ui.m_closeBtn, {this, [this] { Close(); }});
    SetBtnClick(ui.m_sendBtn, {this, [this] { DoSend(); }});
    SetBtnClick(ui.m_batchBtn, {this, [this] {
      UseLog(ui.batchText);
      SetActive(ui.Batch, true);
    }});
    SetBtnClick(ui.m_closebatch, {this, [this] { SetActive(ui.Batch, false); }});
    SetBtnClick(ui.m_importBtn, {this, [this] { path_ = ui.m_import->text; }});
    SetBtnClick(ui.m_executeBtn, {this, [this] { DoExecue(); }});
  }
  void OnStart() override {
    SetActive(ui.Batch, false);
    ui.m_input->Focus();
    ui.m_scrollrect->SetNormalizedPosition(0, 1);
  }
  void Register() override {
    Listen<SystemNotice>({this, &ChatPanel::OnNotice});
    Listen<ClientCalled>({this, &ChatPanel::OnCalled});
  }

  // ---- commands

  void OnUpdate() override {
    if (Input::WentDown("Return")) OnReturn();
    if (Input::WentDown("Up")) ui.m_input->text = Console::Instance()->Recall(ui.m_input->text, -1);
    if (Input::WentDown("Down")) ui.m_input->text = Console::Instance()->Recall(ui.m_input->text, 1);
    if (islock_ || ui.m_scrollrect->NormalizedPosition(1) <= 0.01f) return;
    ui.m_scrollrect->SetNormalizedPosition(0, 1);
    islock_ = true;
  }
  void OnReturn() {
    const std::string line = ui.m_input->text;
    if (const auto words = Split(line, ' '); words.size() > 1 && words[0] == "play_movie")
      CutsceneManager::Play(std::string(words[1]));
    Console::Instance()->Remember(line);
    ui.m_input->text = "";
    OnStart();
    Send(line);
  }
  void DoSend() {
    UseLog(ui.m_text);
    const std::string line = ui.m_input->text;
    ui.m_input->text = "";
    Send(line);
  }
  void Send(const std::string& line) {
    if (line.starts_with('@')) ::Send(CallClient{line.substr(1)});
    else Read(line);
  }
  void Read(const std::string& line) {
    if (line == "client") TellState();
    else NetworkManager::SendGMCommand(line);
  }
  void DoExecue() {
    if (path_.empty()) return;
    std::istringstream lines(Files::Read(path_));
    for (std::string line; std::getline(lines, line);) {
      if (line.ends_with('\r')) line.pop_back();
      Read(line);
    }
    ui.m_import->text = "";
  }

  void TellState() {
    Ref<PlayerEntity> player = EntityManager::MainPlayer();
    if (!player) return AddInfo(Colored("red", "could not find player entity"));
    const Vec3 at = player->Position();
    AddInfo(Colored("green", Format("player position is ------> ({0:F1}, {1:F1}, {2:F1})", {at.x, at.y, at.z})));
    Ref<IState> state = StateControllerManager::CurrentState();
    const ClassInfo* info = state ? FindClass(typeid(*state)) : nullptr;
    AddInfo(Colored("green", "current state is ------> " + std::string(info ? info->name : "")));
  }

  // ---- messages of the server

  void OnNotice(const SystemNotice& notice) {
    if (notice.kind != SystemNotice::AnswersConsole) return;
    std::string text = notice.key;
    if (text.find("failed") != text.npos) text = Colored("red", text);
    else if (text.find("succeed") != text.npos) text = Colored("green", text);
    for (const Variant& value : notice.values) text += "\n" + Colored("green", value.ToString());
    if (log_->PreferredHeight() / height_ > 60) log_->text = "";
    AddInfo(text);
    islock_ = false;
  }

  // The only functions that the server may call.
  using GMFunc = std::string (*)(const std::vector<std::string>& words);
  static inline const std::map<std::string, GMFunc> GMFuncs = {{"close", [](const std::vector<std::string>& words) {
    if (words.size() != 1) throw std::invalid_argument("close takes the name of a panel");
    Ref<UIBase> panel = PanelManager::GetPanel(words[0]);
    if (panel) panel->OnCloseEvent();
    return "panel " + words[0] + (panel ? " is closed" : " not open");
  }}};
  void OnCalled(const ClientCalled& called) {
    std::vector<std::string> words;
    for (std::string_view word : Split(called.line, ' ')) words.emplace_back(word);
    auto found = GMFuncs.find(words[0]);
    if (found == GMFuncs.end()) return;
    words.erase(words.begin());
    const std::string answer = found->second(words);
    if (IsRunning()) AddInfo(answer);  // the function may have closed the console
  }

  // ---- the log

  static std::string Colored(const std::string& color, const std::string& text) {
    return "<color=" + color + ">" + text + "</color>";
  }
  void UseLog(const Ref<Text>& log) {
    log_->text = "";
    log_ = log;
  }
  void AddInfo(const std::string& text) { log_->text = log_->text->empty() ? text : log_->text.Get() + "\n" + text; }
};
REGISTER(ChatPanel);
