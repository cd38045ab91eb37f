/*
 * Turns a quality level into settings of the graphics device, a limit for effects and a visual
 * range, then tells the listeners. The level comes from the saved preference or, without a valid
 * one, from a rating of the device's processor and memory. SetQuality is the way to a new level,
 * and Apply does the work only when the level changes. InitManager must run first, since it
 * records how many samples the device allows.
 */
#include "effects/quality/graphics_quality_manager.h"

#include "effects/effect_manager.h"
#include "net/network_manager.h"
#include "platform/device/device.h"
#include "platform/device/preferences.h"
#include "platform/draw/device.h"
#include "records/settings.h"
#include "tables/client_system.h"

REGISTER(GraphicsQualityManager);

static constexpr const char* preference = "GraphicsQuality";

// Reads a limit from the table. If it is missing, logs that and returns `old`.
static int Limit(std::string_view key, int old) {
  auto text = ConfigManager::Get<ClientSystemCfgLoader>()->GetSystemConfig("graphics_quality", key);
  // Text that isn't a number counts as missing.
  std::optional<int> limit = text ? ToNumber<int>(*text) : std::nullopt;
  if (!limit) LogError(Format("client_system_cfg: graphics_quality has no number \"{0}\"", {key}));
  return limit.value_or(old);
}

void GraphicsQualityManager::InitManager() {
  GraphicsDevice& device = GraphicsDevice::Current();
  // Apply overwrites device.samples, so the first value is kept as the upper limit. A level with 4
  // samples gets only 2 if the device started with 2.
  mostSamples_ = device.samples;
  device.maxWidth = 2048;
}

// ---- applying a quality

void GraphicsQualityManager::Apply(GraphicsQuality level) {
  struct Level {
    int shaderDetail, samples;
    float shadowDistance;
    const char *effects, *range;
    int maxWidth, shadows;
  };
  // The value of the level is the index of its row, so the rows must stay in the order of the
  // enum, and a new level needs a row at its place.
  static constexpr Level levels[] = {{200, 1, 20, "low_effect_num", "low_visualrange", 1280, 0},
      {300, 2, 30, "medium_effect_num", "high_visualrange", 2048, 0},
      {400, 4, 38, "high_effect_num", "high_visualrange", 2048, 1024},
      {400, 4, 38, "high_effect_num", "high_visualrange", 2048, 2048},
      {500, 4, 38, "high_effect_num", "high_visualrange", 2048, 0}};
  if (level != GraphicsQuality::Invalid) {
    const Level& now = levels[int(level)];
    GraphicsDevice& device = GraphicsDevice::Current();
    device.shaderDetail = now.shaderDetail;
    device.shadowDistance = now.shadowDistance;
    device.samples = std::min(now.samples, mostSamples_);
    device.maxWidth = now.maxWidth;
    const bool isWished = level == GraphicsQuality::SkyHigh;  // the player has chosen it, whatever it costs
    // Without a graphics card the shadows get 0 pixels, except at SkyHigh, which keeps its 2048.
    SunView::pixels = device.hasCard || isWished ? now.shadows : 0;
    device.WarmUp();
    // The present value is the fallback, so a missing table entry keeps the limit of the level
    // before.
    EffectManager::MAX_EFFECT_COUNT(Limit(now.effects, EffectManager::MAX_EFFECT_COUNT()));
    visualRange_ = Limit(now.range, visualRange_);
  }
  changed_.CallEach();
}

void GraphicsQualityManager::SetQuality(GraphicsQuality level) {
  auto& self = *Instance();
  // The new level is stored before Apply runs, so listeners called at its end find it in place.
  if (std::exchange(self.quality_, level) != level) self.Apply(level);
}

// This writes no preference, so RestoreSettings can go back to the saved level.
void GraphicsQualityManager::SetLoginSceneHighQuality() {
  SetQuality(GraphicsQuality::High);
  Instance()->forced_ = true;
}

void GraphicsQualityManager::RestoreSettings() {
  Instance()->forced_ = false;
  // With nothing saved, -1 lies outside the valid range, so the device's default is taken.
  const int chosen = Preferences::GetInt(preference, -1);
  const bool isLevel = chosen >= int(GraphicsQuality::Low) && chosen <= int(GraphicsQuality::SkyHigh);
  SetQuality(isLevel ? GraphicsQuality(chosen) : GetDefaultQuality());
}

void GraphicsQualityManager::SaveSettings() {
  const GraphicsQuality level = Quality();
  // Invalid and ModelShow leave the saved preference as it was.
  if (level != GraphicsQuality::Invalid && level != GraphicsQuality::ModelShow)
    Preferences::SetInt(preference, int(level));
}

void GraphicsQualityManager::SendCustomVisualPlayer() {
  static constexpr int most = 8;
  // Levels without a case, such as SkyHigh, send 8, and so do the others if their table entry is
  // missing.
  int count = most;
  switch (Quality()) {
    case GraphicsQuality::Low: count = Limit("low_visualplayer", most); break;
    case GraphicsQuality::Medium: count = Limit("medium_visualplayer", most); break;
    case GraphicsQuality::High:
    case GraphicsQuality::ModelShow: count = Limit("high_visualplayer", most); break;
    default: break;
  }
  Send(ShowOthers{.count = count});
}

// ---- the device's abilities

GraphicsQuality GraphicsQualityManager::GetDefaultQuality() {
  // Graphics cards without their own memory use up to half of the machine's. Others have at least as much.
  DeviceAbility device{.processorMhz = Device::ProcessorMhz(),
      .processors = Device::ProcessorCount(),
      .memory = Device::MemoryMegabytes(),
      .graphicsMemory = Device::MemoryMegabytes() / 2,
      .shaderLevel = GraphicsDevice::Current().hasCard ? 50 : 30,
      .model = Device::Model(),
      .processorType = Device::ProcessorType()};
  LogInfo(
      Format("processorCount:{0} , graphicsShaderLevel:{1} , processorFrequency:{2} , graphicsMemorySize:{3} , "
             "systemMemorySize:{4} , tier:{5}, deviceModel:{6}, deviceName:{7}, processorType:{8}",
          {device.processors, device.shaderLevel, device.processorMhz, device.graphicsMemory, device.memory,
              device.shaderLevel / 10, device.model, Device::Name(), device.processorType}));
  return GetDefaultQuality(device);
}

GraphicsQuality GraphicsQualityManager::GetDefaultQuality(const DeviceAbility& device) {
  using enum GraphicsQuality;
  // The names are bound by position, so they must follow the order of the members of
  // DeviceAbility.
  const auto& [mhz, processors, memory, graphics, shaders, model, processorType] = device;
  const bool medium = mhz >= 1501 && shaders >= 40 && graphics >= 500 && memory >= 1210 && processors > 2;
  // A high rating needs either much memory or a faster processor with less of it. Without a
  // graphics card the shader level is 30, too low for medium and high, so only the processor type
  // can lift such a device above Low.
  const bool high = shaders >= 50 &&
      ((mhz >= 1790 && graphics >= 1000 && memory >= 2600) || (mhz >= 2090 && graphics >= 510 && memory >= 1500));
  GraphicsQuality level = high || processorType.ends_with("VMH") ? High : medium ? Medium : Low;
  if (level != High) return level;
  if (mhz >= 2290 && graphics >= 1024) level = SkyHigh;
  const bool isHuawei = model.find("HUAWEI") != model.npos || model.find("huawei") != model.npos;
  // The lower rating for these models only ever replaces High, since SkyHigh needs at least 2290
  // MHz. At 2100 MHz such a device gets Medium, at 2285 it keeps High.
  return isHuawei && mhz < 2280 ? Medium : level;
}

Ref<Node> GraphicsQualityManager::Canvas() {
  Ref<Node>& canvas = Instance()->canvas_;
  // The search by name runs only while no canvas is known. If none is found, the result is empty
  // and the next call searches again.
  if (!canvas) canvas = Scene::FindByName("_Canvas");
  return canvas;
}
