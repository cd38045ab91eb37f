/*
 * Supplies the table benchmarks with a row type, its loader and packed sample data. PackedWares
 * writes the rows that a loader reads back through ReadRow into its table; loaders for other table
 * names can inherit that part and replace OnLoad.
 */
#pragma once
#include "core/config/config_manager.h"
#include "platform/assets/kinds.h"

// A typical table: a dozen columns, some of them texts.
struct WareCfg {
  FIELD(int, ID);
  FIELD(std::string, Name);
  FIELD(std::string, Icon);
  FIELD(std::string, DescriptionKey);
  FIELD(int, Level);
  FIELD(int, Color);
  FIELD(int, Type);
  FIELD(int, MaxAmount, 1);
  FIELD(int64_t, Price);
  FIELD(float, Weight);
  FIELD(bool, CanSell);
  FIELD(std::vector<int>, Parts);
};

struct WareLoader : ConfigLoaderBase {
  void OnLoad() override { ReadBinary<WareCfg>("ware_cfg", {this, &WareLoader::ReadRow}); }
  // Gives the row away, so the caller must not count on its contents afterwards.
  void ReadRow(WareCfg& row) { rows.Set(row.ID, std::move(row)); }
  TableOf<int, WareCfg> rows;
};

inline std::string PackedWares(int rows) {
  MsgWriter out;
  out.WriteArraySize(rows);
  // The IDs are distinct but have gaps: 10000, 10007, 10014.
  for (int i = 0; i < rows; ++i)
    Write(out,
        WareCfg{.ID = 10'000 + i * 7,
            .Name = "ware_" + std::to_string(i),
            .Icon = "icon_ware_" + std::to_string(i % 50),
            .DescriptionKey = "ware_description_" + std::to_string(i),
            .Level = i % 100,
            .Color = i % 6,
            .Type = 3,
            .Price = i * 1000,
            .Weight = 0.5f,
            .CanSell = true,
            .Parts = {1001, 1002}});
  return out.data;
}
