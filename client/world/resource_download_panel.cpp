#include "core/update/client_config.h"
#include "core/update/download_manager.h"
#include "core/update/http_request_manager.h"
#include "core/update/zip_manager.h"
#include "ui/panel.h"

struct ResourceDownloadPanelManifest {
  WIDGET(Text, MessageText);
  WIDGET(Text, SubMessageText);
  WIDGET(Slider, ProgressSlider);
  WIDGET(Text, ProgressText);
  WIDGET(TriggerListener, StartBtn);
  WIDGET(TriggerListener, PauseBtn);
  WIDGET(TriggerListener, ContinueBtn);
  WIDGET(TriggerListener, CloseBtn);
};

// Shows how far the download of what this installation lacks has come, and lets the player steer it. It goes
// on without the panel.
class ResourceDownloadPanel : public UIBase {
  ResourceDownloadPanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.StartBtn, {this, [](int, Ref<Node>) { DownLoadManager::StartDownLoad(); }});
    SetBtnClick(ui.PauseBtn, {this, [](int, Ref<Node>) { DownLoadManager::PauseDownLoad(); }});
    SetBtnClick(ui.ContinueBtn, {this, [](int, Ref<Node>) { DownLoadManager::ContinueDownLoad(); }});
    SetBtnClick(ui.CloseBtn, {this, [this](int, Ref<Node>) { Close(); }});
  }

  void OnStart() override {
    if (DownLoadManager::State() == UpdaterState::None && GameInfoManager::IsSmallClient())
      DownLoadManager::DownLoadSubAssets();  // the server didn't answer when the game began
    Show(DownLoadManager::State());
  }
  void OnUpdate() override {
    const UpdaterState state = DownLoadManager::State();
    if (state == UpdaterState::None && GameInfoManager::IsSmallClient())
      GameItemUtil::ShowSystemMessageByLanguage("new_parts_unknown");
    if (state == UpdaterState::None || state == UpdaterState::Complete) Close();
    else Show(state);
  }
  void Show(UpdaterState state) {
    using enum UpdaterState;
    const bool looks = state == LoadPatches, ready = state == ResReady, loads = state == DownLoading,
               waits = state == DownLoadPause, unpacks = state == UnPacking;
    if (!looks && !ready && !loads && !waits && !unpacks) return;

    const int64_t total = DownLoadManager::totalSize();
    SetSlider(ui.ProgressSlider, DownLoadManager::Progress());
    SetTextFormat(ui.ProgressText, "{0}KB/{1}KB", {HttpRequestManager::loadedSize() / 1024, total});
    if (unpacks) SetLanguageTextFormat(ui.MessageText, "ResourceDownloadPanel_2");
    else if (looks) SetLanguageTextFormat(ui.MessageText, "new_parts_asked");
    else SetLanguageTextFormat(ui.MessageText, "ResourceDownloadPanel_1", {total});
    SetLanguageTextFormat(ui.SubMessageText, "ResourceDownloadPanel_3", {ZipManager::message()});

    SetActive(ui.StartBtn, ready);
    SetActive(ui.PauseBtn, loads);
    SetActive(ui.ContinueBtn, waits);
    SetActive(ui.ProgressSlider, !ready && !looks);
    SetActive(ui.ProgressText, loads);
    SetActive(ui.SubMessageText, unpacks);
  }
};
REGISTER(ResourceDownloadPanel);
