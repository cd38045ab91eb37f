#include "core/update/client_config.h"
#include "entity/registry/entity_manager.h"
#include "login/announcements/announcement_item_cell.h"
#include "login/announcements/bulletin_window.h"
#include "login/announcements/sys_info.h"
#include "platform/device/http_client.h"
#include "ui/panel.h"

// Notices of the operators: a list of headlines, and the text of the chosen one. Each panel downloads them once. They
// are shown during the time that the operators have set.

REGISTER(AnnouncementItemCell);

struct AnnouncementUIPanelManifest {
  WIDGET(Text, AnnouncementText);
  WIDGET(Text, AnnouncementTitle);
  WIDGET(Slider, silder);  // moves the text's scroll bar
  WIDGET(Scrollbar, scrollBar);
};

class AnnouncementUIPanel : public UIBase {
  AnnouncementUIPanelManifest ui;
  Ref<LoopVerticalScrollView> headline_;
  SysInfoXmlLoader notices_;
  int currentIndex_ = 0;

  void Init() override {
    ReadManifest(ui);
    headline_ = GetTargetComponent<LoopVerticalScrollView>("bg/VerticalScrollView");
    headline_->SetHandler({this, &AnnouncementUIPanel::ItemShowHandler});
    if (ui.silder) ui.silder->changed.Add({this, &AnnouncementUIPanel::OnValueChange});
    EntityManager::Instance()->StartRoutine(ShowAnnouncementText());  // continues while the panel is closed
  }
  void OnStart() override { headline_->Resume(int(notices_.GetSysInfo().size())); }

  Routine ShowAnnouncementText() {
    const std::string address = GameInfoManager::GetAttibute("domain_dyn_conf");
    LogInfo("path:" + address);
    const DateTime asked = LocalNow();
    Ref<WebRequest> answer = WebRequest::Get(address);
    co_await answer;
    if (answer->Failed()) {
      LogInfo(answer->Error());
      co_return LogWarning("url=" + address);
    }
    if (answer->Text().empty()) co_return LogWarning(" SysInfoManage init show error!Get www file failed!");
    if (!notices_.LoadXml(answer->Text())) LogWarning(" SysInfoManage init show error!xml parse failed!");
    SetText(ui.AnnouncementText, "");
    if (!BulletinWindow().IsOpen(asked)) co_return;
    headline_->Resume(int(notices_.GetSysInfo().size()));
    ShowNotice();
  }

  void ShowNotice() {
    if (notices_.GetSysInfo().empty()) return;
    SetText(ui.AnnouncementTitle, notices_.GetHeadLine(currentIndex_));
    SetText(ui.AnnouncementText, notices_.GetContent(currentIndex_));
  }

  void ItemShowHandler(Ref<LoopViewPoolCell> cell, int index) {
    auto& widgets = cell.As<AnnouncementItemCell>()->ui;
    SetText(widgets.headLine, notices_.GetHeadLine(index));
    SetActive(widgets.img, index == currentIndex_);
  }

  void OnValueChange(float value) {
    if (ui.scrollBar) ui.scrollBar->value = value;
  }
  HANDLER(OnClickClose);
  void OnClickClose() { Close(); }

  HANDLER(HeadLineClick);
  void HeadLineClick(int, Ref<Node> cell) {
    const int before = std::exchange(currentIndex_, headline_->GetIndex(cell));
    if (before == currentIndex_) return;
    for (int index : {before, currentIndex_}) headline_->Change(index);
    ShowNotice();
  }
};
REGISTER(AnnouncementUIPanel);
