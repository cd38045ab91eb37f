#pragma once
// Improvements that stay with a piece of equipment, besides its gems and rerolled properties: levels of enchanting
// and refining, and the talent of wings.
constexpr const char* WingTalent = "WingTalent";
constexpr const char* PieceWork[] = {"insp_level", "godw_lvl", "stone_lvl", WingTalent};
