/*
 * Mirrors the state of DownLoadManager on the screen. The buttons just send commands to it; their
 * effect shows when OnUpdate next reads the state, so the panel keeps no copy that could disagree.
 * It closes itself once there is nothing left to do.
 */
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

// Shows the progress of the download of missing files, and lets the player pause it. The download continues without the
// panel.
class ResourceDownloadPanel : public UIBase {
  ResourceDownloadPanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.StartBtn, {this, [] { DownLoadManager::StartDownLoad(); }});
    SetBtnClick(ui.PauseBtn, {this, [] { DownLoadManager::PauseDownLoad(); }});
    SetBtnClick(ui.ContinueBtn, {this, [] { DownLoadManager::ContinueDownLoad(); }});
    SetBtnClick(ui.CloseBtn, {this, [this] { Close(); }});
  }

  // Fills the widgets at once, so no unfilled panel is seen. If nothing is to be downloaded, this
  // already closes it.
  void OnStart() override { OnUpdate(); }
  void OnUpdate() override {
    using enum UpdaterState;
    const UpdaterState state = DownLoadManager::State();
    const int64_t total = DownLoadManager::totalSize();
    switch (state) {
      case None:
      case Complete: return Close();
      case DownLoading:
        // The loaded size is in bytes and is divided by 1024 here, while the total is shown as it
        // is, so it has to be in KB already.
        SetTextFormat(ui.ProgressText, "{0}KB/{1}KB", {HttpRequestManager::loadedSize() / 1024, total});
        // The message with the total size is needed here too.
        [[fallthrough]];
      case ResReady:
      case DownLoadPause: SetLanguageTextFormat(ui.MessageText, "ResourceDownloadPanel_1", {total}); break;
      case UnPacking:
        SetLanguageTextFormat(ui.SubMessageText, "ResourceDownloadPanel_3", {ZipManager::message()});
        SetLanguageTextFormat(ui.MessageText, "ResourceDownloadPanel_2");
        break;
      // In other states the widgets keep what they last showed.
      default: return;
    }
    SetSlider(ui.ProgressSlider, DownLoadManager::Progress());
    const bool isUnderWay = state == DownLoading || state == DownLoadPause;
    SetActive(ui.PauseBtn, isUnderWay);
    SetActive(ui.ContinueBtn, isUnderWay);
    SetActive(ui.StartBtn, state == ResReady);
    SetActive(ui.ProgressText, state == DownLoading);
    // Before the start there is no progress to show.
    SetActive(ui.ProgressSlider, state != ResReady);
    SetActive(ui.SubMessageText, state == UnPacking);
  }
};
REGISTER(ResourceDownloadPanel);
