#include "login/announcements/bulletin_window.h"

#include "base/text.h"
#include "core/update/client_config.h"
#include "platform/device/wall_clock.h"

BulletinWindow::BulletinWindow() {
  const std::string dates = GameInfoManager::GetAttibute("bulletin_date");
  auto parts = Split(dates, '_');
  if (parts.size() != 2) return;
  auto from = DateTime::Parse(parts[0]), to = DateTime::Parse(parts[1]);
  const DateTime earliest(1, 1, 1);
  start = from.value_or(earliest);
  end = to.value_or(earliest);
  isWhole = from && to;
}

DateTime LocalNow() { return DateTime(WallClock::UtcMilliseconds() + int64_t(WallClock::OffsetSeconds()) * 1000); }
