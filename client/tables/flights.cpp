/*
 * Turns the text of a flight path into a kind, numbers and points, and keeps trial paths beside
 * those of the table. Table rows and trial paths both pass through Init before they are stored, so
 * GetConfig hands out parsed rows.
 */
#include "tables/flights.h"

#include "core/helpers/json_records.h"

REGISTER(TrajectoryCfgLoader);

namespace {
struct Point {
  FIELD(float, x);
  FIELD(float, y);
  FIELD(float, z);
};
}  // namespace

void TrajectoryCfg::Init() {
  // A row given to SetTempConfig may carry earlier results, so these are cleared first.
  trajectoryType = TrajectoryTypes::Invalid;
  params = {};
  const size_t sign = Data.find('=');
  const auto kind = sign == std::string::npos ? std::nullopt : ToNumber<int>(std::string_view(Data).substr(0, sign));
  if (!kind || *kind < int(TrajectoryTypes::Line) || *kind > int(TrajectoryTypes::Mixed)) return;
  const bool falls = *kind == int(TrajectoryTypes::Parabola) || *kind == int(TrajectoryTypes::Mixed);
  // Set before the JSON is read, so that a value given there replaces it.
  if (*kind == int(TrajectoryTypes::Mixed)) params.VAcceleration = -2;
  try {
    JsonRecords::ReadRecord(std::string_view(Data).substr(sign + 1), &params, Members::Of<TrajectoryParams>());
    const std::string* texts[] = {&params.p0, &params.p1, &params.p2, &params.p3};
    for (int i = 0; i < 4; ++i) {
      // A point that isn't given keeps its default.
      if (texts[i]->empty()) continue;
      const Point point = FromJson<Point>(*texts[i]);
      params.points[i] = {point.x, point.y, point.z};
    }
  } catch (const std::exception&) { return LogError(Format("the trajectory {0} cannot be read", {ID})); }
  // Set only now, so an exception above leaves the path Invalid, even if some parameters were
  // already read.
  trajectoryType = TrajectoryTypes(*kind);
  if (params.Speed <= 0) {
    params.Speed = 1;
    LogError(Format("Invalid trajectory speed {0} of {1}", {params.Speed, ID}));
  }
  if (falls && params.VAcceleration >= 0) {
    params.VAcceleration = -9.8f;
    LogError(Format("Invalid trajectory acceleration {0} of {1}", {params.VAcceleration, ID}));
  }
  if (params.Time <= 0) params.Time = 1;
}

void TrajectoryCfgLoader::ReadRow(TrajectoryCfg& row) {
  row.Init();
  LoaderOf::ReadRow(row);
}
Row<TrajectoryCfg> TrajectoryCfgLoader::GetConfig(int id) const {
  Row<TrajectoryCfg> row = rows_.Find(id);
  return row ? row : tried_.Find(id);
}
bool TrajectoryCfgLoader::SetTempConfig(int id, TrajectoryCfg row) {
  // GetConfig asks the table first, so a trial path with this ID would never be found.
  if (rows_.Find(id)) return false;
  row.ID = id;
  row.Init();
  tried_.Set(id, std::move(row));
  return true;
}
