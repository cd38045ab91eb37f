#pragma once
// What the smithy has made of a piece itself, besides its gems and washed lines: levels of soul casting and refining,
// and a share of wings. It stays with the piece.
constexpr const char* WingTalent = "WingTalent";
constexpr const char* PieceWork[] = {"insp_level", "godw_lvl", "stone_lvl", WingTalent};
