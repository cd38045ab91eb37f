#pragma once
#include "base/callback.h"
#include "core/assets/heavy_job.h"
#include "platform/draw/sun_view.h"
#include "platform/scene/manager.h"

ENUM(GraphicsQuality, Invalid = -1, Low = 0, Medium = 1, High = 2, SkyHigh = 3, ModelShow = 4);

// The graphics quality: the player's choice, or what suits the device. The login scene always has high quality.
class GraphicsQualityManager : public ManagerTemplate<GraphicsQualityManager> {
 public:
  static GraphicsQuality Quality() { return Instance()->quality_; }
  static void SetQuality(GraphicsQuality level);  // does nothing if the quality is the same
  static void RestoreSettings();                  // the player's choice, or the one for this device
  static void SaveSettings();
  static void SetLoginSceneHighQuality();         // until the next RestoreSettings
  static bool ForceHighQuality() { return Instance()->forced_; }

  // Called after each change of the quality.
  static CallbackList<>& Changed() { return Instance()->changed_; }
  // The distance at which others are shown, in metres.
  static int VisualRange() { return Instance()->visualRange_; }
  // False: characters have soft spots below them instead.
  static bool RealtimeShadowEnabled() { return SunView::pixels > 0; }
  OPERATION(SendCustomVisualPlayer);
  static void SendCustomVisualPlayer();  // tells the server how many other players it may send

  struct DeviceAbility {
    int processorMhz = 0, processors = 0, memory = 0, graphicsMemory = 0;  // memory in megabytes
    int shaderLevel = 0;  // 30: no graphics card; 50: everything that the game uses
    std::string model, processorType;
  };
  static GraphicsQuality GetDefaultQuality();  // for this device
  static GraphicsQuality GetDefaultQuality(const DeviceAbility& device);

  // Lasting: returns true if this frame has time for another job.
  static bool CanDoHeavyJob() { return HeavyJob::CanDo(); }

  // Shaders by name. A material with the grey shader is as grey as its value "_Gray".
  static constexpr const char* UIGrayShader = "UI/DefaultETC1-Gray";
  static constexpr const char* UImodelShader = "Rivi03-ModelShow";
  static constexpr const char* PlayerRimShader = "Rivi03/Player";
  static constexpr const char* PlayerHideShader = "Rivi03/Player (RAW)";  // during a skill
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
