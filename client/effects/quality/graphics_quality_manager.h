#pragma once
#include "base/callback.h"
#include "core/assets/heavy_job.h"
#include "platform/draw/sun_view.h"
#include "platform/scene/manager.h"

ENUM(GraphicsQuality, Invalid = -1, Low = 0, Medium = 1, High = 2, SkyHigh = 3, ModelShow = 4);

// How much the device is asked to draw: the player's choice, or what the device can do. The login
// scene is always shown in high quality.
class GraphicsQualityManager : public ManagerTemplate<GraphicsQualityManager> {
 public:
  static GraphicsQuality Quality() { return Instance()->quality_; }
  static void SetQuality(GraphicsQuality level);  // nothing when it is that already
  static void RestoreSettings();                  // the player's choice, else the device's
  static void SaveSettings();
  static void SetLoginSceneHighQuality();         // until the next RestoreSettings
  static bool ForceHighQuality() { return Instance()->forced_; }

  // Whoever depends on the quality looks after each change: others are shown within VisualRange.
  static CallbackList<>& Changed() { return Instance()->changed_; }
  static int VisualRange() { return Instance()->visualRange_; }      // metres
  static bool RealtimeShadowEnabled() { return SunView::pixels > 0; }  // otherwise soft spots lie below things
  OPERATION(SendCustomVisualPlayer);
  static void SendCustomVisualPlayer();  // tells the server how many others it may send

  struct DeviceAbility {
    int processorMhz = 0, processors = 0, memory = 0, graphicsMemory = 0;  // megabytes
    int shaderLevel = 0;  // 30: drawn without a graphics card, 50: all that the game uses
    std::string model, processorType;
  };
  static GraphicsQuality GetDefaultQuality();  // of this device
  static GraphicsQuality GetDefaultQuality(const DeviceAbility& device);

  static bool CanDoHeavyJob() { return HeavyJob::CanDo(); }  // lasting: whether this frame has time for another

  // Shaders by name: a material of the grey one is grey as far as its "_Gray" says.
  static constexpr const char* UIGrayShader = "UI/DefaultETC1-Gray";
  static constexpr const char* UImodelShader = "Rivi03-ModelShow";
  static constexpr const char* PlayerRimShader = "Rivi03/Player";
  static constexpr const char* PlayerHideShader = "Rivi03/Player (RAW)";  // while a skill runs
  static Ref<Node> Canvas();  // the root of the interface

 private:
  void InitManager() override;
  void Apply(GraphicsQuality level);
  GraphicsQuality quality_ = GraphicsQuality::Invalid;
  bool forced_ = false;
  int visualRange_ = 30, mostSamples_ = 1;
  CallbackList<> changed_;
  Ref<Node> canvas_;
};
