/*
 * Shows and changes the settings for sound, graphics and notifications, and logs the player out.
 * Init first puts the stored values into the widgets and only then calls BindWidgets, so that
 * filling them in doesn't count as a change by the player. Sound settings are stored and applied
 * at once; the graphics quality is applied at once, but saved in OnClose. Changing the account
 * runs as a routine on DisconnectedManager, so it can go on without this panel.
 */
#include "behaviour/links/hyperlink_manager.h"
#include "effects/quality/graphics_quality_manager.h"
#include "effects/sounds/audio_manager.h"
#include "login/login_state.h"
#include "login/platform/platform_manager.h"
#include "net/cross_controller.h"
#include "net/disconnected_manager.h"
#include "net/network_manager.h"
#include "net/server_talk.h"
#include "platform/device/preferences.h"
#include "platform/widgets/toggle.h"
#include "records/settings.h"
#include "ui/panel.h"

struct SystemSettingPanelManifest {
  WIDGET(Toggle, musicToggleBtn);
  WIDGET(Toggle, audioToggleBtn);
  WIDGET(Toggle, skillBtn);
  WIDGET(Toggle, pushBtn);
  WIDGET(Slider, musicVolumeSlider);
  WIDGET(Slider, audioVolumeSlider);
  WIDGET(Toggle, lowQualityBtn);
  WIDGET(Toggle, mediumQualityBtn);
  WIDGET(Toggle, highQualityBtn);
  WIDGET(Toggle, skyhighQualityBtn);
  WIDGET(TriggerListener, changeRoleBtn);
  WIDGET(TriggerListener, changeAccountBtn);
  WIDGET(TriggerListener, recordVedioBtn);
};

// Settings for sound and graphics, which are stored on this device, and for notifications. The player can also log out
// here, to change the character or the account.
class SystemSettingPanel : public UIBase {
  SystemSettingPanelManifest ui;

  // A setting that was never stored counts as on unless the caller says otherwise, so music and
  // sound effects start switched on.
  static bool IsOn(const char* name, int otherwise = 1) { return Preferences::GetInt(name, otherwise) > 0; }
  // The position in this array is the number of the GraphicsQuality, from 0 for low to 3 for
  // skyhigh. Init and BindWidgets both rely on this order.
  std::array<Ref<Toggle>, 4> Qualities() const {
    return {ui.lowQualityBtn, ui.mediumQualityBtn, ui.highQualityBtn, ui.skyhighQualityBtn};
  }

  void Init() override {
    CrossControllerManager::CheckCrossController(node);
    ReadManifest(ui);
    SetActive(ui.recordVedioBtn, PlatformManager::Instance()->platformName == "ios");
    ui.musicVolumeSlider->SetSilently(Preferences::GetFloat("MusicVolume", 1));
    ui.audioVolumeSlider->SetSilently(Preferences::GetFloat("AudioVolume", 1));
    ui.musicToggleBtn->SetSilently(IsOn("MusicOn"));
    ui.audioToggleBtn->SetSilently(IsOn("AudioOn"));
    ui.skillBtn->SetSilently(Preferences::GetInt("FinalSkill") == 1);
    // The property has the opposite meaning of the toggle: 0 means that notifications are on.
    // OnClickPush turns the value round in the same way when it sends it.
    ui.pushBtn->SetSilently(MainPlayer()->Get(prop::ClientPushIsClose) == 0);
    for (size_t quality = 0; quality < 4; ++quality)
      Qualities()[quality]->SetSilently(int(GraphicsQualityManager::Quality()) == int(quality));
    BindWidgets();
  }
  void BindWidgets() {
    ui.musicVolumeSlider->changed.Add({this, &SystemSettingPanel::OnMusicVolumeChange});
    ui.audioVolumeSlider->changed.Add({this, &SystemSettingPanel::OnAudioVolumeChange});
    ui.musicToggleBtn->changed.Add({this, &SystemSettingPanel::OnMusicToggleChange});
    ui.audioToggleBtn->changed.Add({this, &SystemSettingPanel::OnAudioToggleChange});
    ui.skillBtn->changed.Add({this, [](bool on) { Preferences::SetInt("FinalSkill", on); }});
    ui.pushBtn->changed.Add({this, &SystemSettingPanel::OnClickPush});
    for (int quality = 0; quality < 4; ++quality)
      Qualities()[size_t(quality)]->changed.Add({this, [quality](bool on) {
        // When the choice moves to another toggle, the one that goes off must not set its own
        // quality.
        if (on) Choose(GraphicsQuality(quality));
      }});
    SetBtnClick(ui.changeRoleBtn, {this, &SystemSettingPanel::OnChangeRole});
    SetBtnClick(ui.changeAccountBtn, {this, &SystemSettingPanel::OnChangeAccount});
  }

  // ---- sound; while it is off, changes of the volume have no effect

  void OnMusicVolumeChange(float volume) {
    // The volume is stored even while music is off. If the player then moves the slider to 0.4,
    // nothing is heard, but OnMusicToggleChange reads 0.4 when music is turned on again.
    Preferences::SetFloat("MusicVolume", volume);
    if (IsOn("MusicOn")) AudioManager::SetMusicVolume(volume);
  }
  void OnAudioVolumeChange(float volume) {
    Preferences::SetFloat("AudioVolume", volume);
    if (IsOn("AudioOn")) AudioManager::SetAudioVolume(volume);
  }
  void OnMusicToggleChange(bool on) {
    Preferences::SetInt("MusicOn", on);
    // Turning music off sets only the playing volume to 0. The stored one stays, so the slider and
    // the next start keep it.
    AudioManager::SetMusicVolume(on ? Preferences::GetFloat("MusicVolume", 1) : 0);
  }
  void OnAudioToggleChange(bool on) {
    Preferences::SetInt("AudioOn", on);
    AudioManager::SetAudioVolume(on ? Preferences::GetFloat("AudioVolume", 1) : 0);
  }

  void OnClickPush(bool on) {
    if (on) {
      PlatformManager::StartMessageService();
    } else {
      PlatformManager::StopMessageService();
    }
    Send(TellNothing{.isOn = !on});
  }

  static void Choose(GraphicsQuality quality) {
    // The quality is set first, because the call after it passes on the player's visual settings.
    GraphicsQualityManager::SetQuality(quality);
    GraphicsQualityManager::SendCustomVisualPlayer();
  }
  void OnClose() override { GraphicsQualityManager::SaveSettings(); }

  // ---- logging out

  void OnChangeRole() {
    HyperlinkManager::NoClickState(false);
    LoginState::ChangeRole();
  }
  void OnChangeAccount() {
    // The message must go out while the connection still exists. SignOut therefore waits a moment
    // before it ends the connection.
    Send(EndPlay{});
    DisconnectedManager::Instance()->StartRoutine(SignOut());  // not on this panel, which may be closed by then
  }
  static Routine SignOut() {
    co_await Seconds(0.1);
    HyperlinkManager::NoClickState(false);
    // Read before the logout, so that the choice below doesn't depend on what Logout does to the
    // connection.
    const bool wasConnected = NetworkManager::Connected();
    PlatformManager::Logout();
    if (!wasConnected) {  // no event for the end of the connection will come
      DisconnectedManager::Instance()->stages->ReturnToLogin();
      DisconnectedManager::LeaveCurDisconnected();
      co_return;
    }
    // The reason is set before disconnecting, so that it is already in place when the end of the
    // connection is handled.
    DisconnectedManager::Instance()->DisconnectType = DisconnectedType::ChangeAccount;
    NetworkManager::Disconnect();
  }
};
REGISTER(SystemSettingPanel);
