#pragma once
#include "core/config/loader_of.h"
#include "tables/property_texts.h"

// Grades and titles. Players show them above their heads.
struct GradeMainCfg {
  NAMES(int, GradeConsumeID, "common_consume");
  FIELD(int, GradeFightpower);
  FIELD(int, GradeID);
  NAMES(std::string, GradeName, "text");
  NAMES(std::string, GradePhoto, "picture");  // the badge
  NAMES(int, GradePropID, "grade_prop_cfg");
  NAMES(int, NextGradeID, "grade_main_cfg");
};
using GradeMainCfgLoader = LoaderOf<GradeMainCfg, "grade_main_cfg", &GradeMainCfg::GradeID>;

struct TitleMainCfg {
  FIELD(int, ActiveItemID);
  NAMES(int, ActivePropID, "grade_prop_cfg");
  NAMES(std::string, Describe, "text");
  FIELD(std::string, ParametersCondition);
  NAMES(int, TitleID, "title_name_*");
  FIELD(int, TitleNumber);
  NAMES(std::string, TitlePhoto, "picture");  // the title as a picture
  FIELD(int, TitleTimeType);
  FIELD(int, TitleType);
  NAMES(int, UsePropID, "grade_prop_cfg");
};
using TitleMainCfgLoader = LoaderOf<TitleMainCfg, "title_main_cfg", &TitleMainCfg::TitleID>;

struct GradePropCfg {  // the bonuses of a grade or title, in the order in which they are shown
  FIELD(int, ID);
  NAMES(std::vector<PropInfo>, PropList, "trait,number;");
};
using GradePropCfgLoader = LoaderOf<GradePropCfg, "grade_prop_cfg">;
